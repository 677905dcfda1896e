/** Escorts whom members find in the shop, beside the two with a login. */
import type { Member } from '@/types/member'

/** The name of the escort's pictures, the nickname, and 1 for a man or 2 for a woman. */
export const demoEscorts: [slug: string, nickname: string, sex: Member['sex']][] = [
  ['sunian', '苏念', 2], ['linwanzhao', '林晚照', 2], ['jiangwanzhou', '江晚舟', 2], ['luxinghe', '陆星河', 1], ['xuyuanchi', '许愿池', 2],
  ['gunanzhi', '顾南枝', 2], ['bailu', '白露', 2], ['wenyining', '温以宁', 2], ['chengye', '程野', 1], ['ruanruan', '阮软', 2],
  ['muqing', '沐晴', 2], ['tangguo', '唐果', 2], ['peishian', '裴时安', 1], ['yezhiqiu', '叶知秋', 2], ['chuyunshen', '楚云深', 1],
  ['qiaoyi', '乔一', 2], ['anke', '安可', 2], ['lixia', '黎夏', 2], ['qinlang', '秦朗', 1], ['xiazhi', '夏栀', 2],
  ['songyu', '宋予', 1], ['kenanfeng', '柯南风', 1], ['taozi', '桃子汽水', 2],
]
