/**
 * Shops write the same thing in many hands: "1" for 1, 30 for "30.00", a name of digits as a number, null for an empty text or list,
 * [] for no record, a record for a list that has lost an entry. What arrives is read once, by the names of its fields, so that all
 * of it is as `src/types/` declares it. A new field whose name doesn't tell belongs below. An answer that is a single value has no
 * name, and stays as it came: `Number(reply.data)`.
 */
import { isRecord } from './isRecord'

/** Fields that hold a number. Where one of them is null, it is left out. */
const numbers = new RegExp(`^(is_.*|.*(Radius|Deg)|m(ax|in)_(buy|fetch)|${[
  'point_(all|feedback|today|use)|pintuan_num_[23]|auto_close|bind_mobile|code|consume_discount|fontSize|imgType|invoice_rate|send_balance',
  'shop_active_refund|shop_reception_login|timestamp|total|time_is_open|wap_is_open|delivery_(store_id|type)|member_address',
].join('|')}|(?!mch_|receive_time|reward_type_num|delivery_|buyer_)(.*_)?(${[
  'id|num|time|status|count|show|type|level|state|stock|points?|growth|remind|days?|30d|age|audit|birthday|chaping|class|condition|control|cycle',
  'distance|duration|flag|frequency|haoping|interval|inventory|len|online|padding|party|progress|rank|required|scores|series|sex|shipping|switch',
  'term|uid|unread|way|zhongping',
].join('|')}))$`)
/** An escort reads his prices as the shop writes them. */
const amounts = new RegExp(
  '^(?!.*_(no|name|rate)$|(base|sweet)_price$)(.*_)?(money|price|amount|balance|commission|deposit|withdraw|face_value)(_|$)|^(account|account_data|max|min|discount_limit|at_least)$',
)
const lists = new RegExp(`^((?!member_card_).*_(lists?|array|item|goods|sku_ids|reason_type)|${[
  'list|modules|options|draws|awards?|reward|ranking|week|item|form|json_data|form_data|goods_service|goods_promotion|express_type|manjian',
  'store_images|order_goods_info|refund_action|bargain_record|draw_record|verify_record',
].join('|')})$`)
/** Fields that hold a list in one place, and a number or a text in another. */
const severals = /^(action|(again_)?images|award_type|delivery_time|draw_tiers|iconB?g?Color|member_headimg|refund_type|time_week|type|value)$/
/**
 * Fields that are left out where there is nothing: those of records, and a few texts and lists of which an empty one says something
 * else. An emptied answer to a form isn't a missing one.
 */
const absent = new RegExp(`^((.*_)?(info|detail|config|form)|val|discount_money|form_data|member_card_list|${[
  'addon_is_exist|agreement|award_list|cardgoods|category|charge_rule|commoncard|copyright|coupon|data|default_img|delivery|discount_array',
  'diy_bottom_nav|document|error|formatted_addresses|h5|iconDiy|invoice|latest|link|local|manjian|member_account|oncecard|order_goods_info',
  'package_list|peer|pickup|promotion|qr_data|recommend_member_card|rule|selected_style|servicer|style|style_theme|timecard|trace|userinfo',
  'value|verify_code_data|virtual_?goods|zone',
].join('|')})$`)

/** A serial is longer, and a code or a telephone number may begin with 0: these stay texts under any name. */
const plainNumber = /^-?(0|[1-9]\d{0,14})(\.\d+)?$/

const kinds = new Map<string, 'number' | 'amount' | 'list' | 'text'>()
export function kindOf(name: string) {
  const kind = kinds.get(name)
    ?? (lists.test(name) ? 'list' : numbers.test(name) ? 'number' : amounts.test(name) ? 'amount' : 'text')
  kinds.set(name, kind)
  return kind
}

/** An empty list or record, or null: how shops say that there is nothing. */
const isEmpty = (value: unknown) => typeof value === 'object' && !Object.keys(value ?? {}).length

/** What is left of a list when the shop has taken something out of it may come as a record: {"0": ..., "2": ...}. */
export const asRows = (value: unknown) =>
  isRecord(value) && !isEmpty(value) && Object.keys(value).every(name => /^\d+$/.test(name)) ? Object.values(value) : value

function readField(name: string, value: unknown): unknown {
  const kind = kindOf(name)
  if (isEmpty(value)) {
    if (absent.test(name)) return undefined
    if (kind === 'list') return []
    if (value !== null) return severals.test(name) ? [] : undefined
    // In an escort's reminder switches null is a value of its own: see `reminderSwitches`.
    if (name.endsWith('_remind')) return null
    return kind === 'number' ? undefined : ''
  }
  if (typeof value === 'string') return kind === 'number' && plainNumber.test(value) ? Number(value) : value
  if (typeof value === 'number') return kind === 'amount' ? value.toFixed(2) : kind === 'text' ? String(value) : value
  return readAnswer(kind === 'list' || severals.test(name) ? asRows(value) : value)
}

/** Reads a record or a list where it stands. */
export function readAnswer<Value>(value: Value): Value {
  // A list of single values is one of texts.
  if (Array.isArray(value)) return value.filter(entry => !isEmpty(entry)).map(entry => typeof entry === 'number' ? String(entry) : readAnswer(entry)) as Value
  if (isRecord(value)) {
    const record = value as Record<string, unknown>
    for (const name in record) {
      record[name] = readField(name, record[name])
      // An undefined field would overwrite a default when the record is spread over it.
      if (record[name] === undefined) Reflect.deleteProperty(record, name)
    }
  }
  return value
}

/** The `data` of a reply: null where there is nothing, be it a list or a record. */
export const readData = (data: unknown): unknown => isEmpty(data) ? null : readAnswer(asRows(data))
