export const lang = {
  common: { name: '简体中文', currencySymbol: '¥', submit: '提交' },
  tabBar: { home: '首页', category: '分类', message: '消息', cart: '购物车', member: '我的' },
}
