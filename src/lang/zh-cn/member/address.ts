export const lang = {
  newAddAddress: '添加收货地址',
  getAddress: '一键获取地址',
  is_default: '默认',
  modify: '编辑',
  del: '删除',
}
