export const lang = {
  select: '选择',
  params: '参数',
  service: '服务',
  allGoods: '全部商品',
  image: '图片',
  video: '视频',
}
