export const lang = {
  newAddAddress: '添加收货地址',
  modify: '编辑',
}
