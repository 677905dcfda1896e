export const lang = { title: '店铺打烊' }
