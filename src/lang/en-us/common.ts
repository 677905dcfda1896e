export const lang = {
  common: { name: 'English', currencySymbol: '¥', submit: 'Submit' },
  tabBar: { home: 'Home', category: 'Categories', message: 'Messages', cart: 'Cart', member: 'Me' },
}
