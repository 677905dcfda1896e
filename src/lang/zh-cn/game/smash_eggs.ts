export const lang = { title: '砸金蛋' }
