import { lang } from '../lang'
import { fromCents } from './cents'

/** An amount with its currency sign, for a sentence or a list of facts. */
export const yuan = (cents: number) => lang('common.currencySymbol') + fromCents(cents)
