import { lang } from '../lang'
import { fromCents } from './cents'

/** An amount within a sentence or among facts. */
export const yuan = (cents: number) => lang('common.currencySymbol') + fromCents(cents)
