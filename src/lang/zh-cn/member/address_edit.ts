export const lang = {
  consignee: '收货人',
  consigneePlaceholder: '请输入姓名',
  mobile: '手机号码',
  mobilePlaceholder: '请输入手机号',
  telephone: '备用电话',
  telephonePlaceholder: '选填',
  receivingCity: '所在地区',
  address: '详细地址',
  addressPlaceholder: '街道、小区、楼栋、门牌号',
  save: '保存',
}
