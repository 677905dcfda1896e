export { lang } from '../order/list'
