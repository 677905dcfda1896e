/** Routes of an older client, and the pages that the bottom navigation switches between. */

const legacyTabRoutes: Readonly<Record<string, string>> = {
  '/pages/index/index': '/pages_tool/index/index',
  '/pages/goods/category': '/pages_tool/goods/category',
  '/pages/goods/cart': '/pages_tool/goods/cart',
  '/pages/message/index': '/pages_tool/message/index',
  '/pages/member/index': '/pages_tool/member/index',
}

export const legacyRoutes: Readonly<Record<string, string>> = {
  ...legacyTabRoutes,
  '/pages/login/login': '/pages_tool/login/login',
  '/pages/login/register': '/pages_tool/login/register',
  '/pages/login/find': '/pages_tool/login/find',
  '/pages/goods/list': '/pages_tool/goods/list',
  '/pages/goods/detail': '/pages_tool/goods/detail',
  '/pages/goods/search': '/pages_tool/goods/search',
  '/pages/goods/coupon': '/pages_tool/goods/coupon',
  '/pages/goods/brand': '/pages_tool/goods/brand',
  '/pages/order/payment': '/pages_tool/order/payment',
  '/pages/order/list': '/pages_tool/order/list',
  '/pages/order/detail': '/pages_tool/order/detail',
  '/pages/webview/webview': '/pages_tool/webview/webview',
  '/pages/pay/wx_pay/wx_pay': '/pages_tool/pay/wx_pay',
  '/pages/pay/wx_pay': '/pages_tool/pay/wx_pay',
  '/pages/pay/index': '/pages_tool/pay/index',
  '/pages/pay/result': '/pages_tool/pay/result',
}

export const legacyRoutePrefixes = ['index', 'goods', 'member', 'message', 'order', 'login', 'pay', 'webview']
  .map(folder => [`/pages/${folder}/`, `/pages_tool/${folder}/`] as const)

export const tabPageRoutes = Object.entries(legacyTabRoutes).flat()
