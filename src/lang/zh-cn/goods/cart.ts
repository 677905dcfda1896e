export const lang = {
  edit: '编辑',
  complete: '完成',
  del: '删除',
  allElection: '全选',
  total: '合计',
  settlement: '结算',
}
