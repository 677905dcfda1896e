/** Forms that the shop makes up itself: their fields, and what a member fills in. */
export type FormController
  = 'Text' | 'Textarea' | 'Select' | 'Checkbox' | 'Radio' | 'Img' | 'Date' | 'Datelimit' | 'Time' | 'Timelimit' | 'City'

type Flag = boolean | number

export interface FormFieldSettings {
  title: string
  required?: Flag
  default?: string
  /** Select, Checkbox, Radio. */
  options?: string[]
  /** Img: the most pictures it takes. */
  max_count?: number
  /** Date, Time: starts with a value; `is_current`: with the present one. */
  is_show_default?: Flag
  is_current?: Flag
  /** Datelimit, Timelimit: the same for each end. */
  is_show_default_start?: Flag
  is_current_start?: Flag
  default_start?: string
  is_show_default_end?: Flag
  is_current_end?: Flag
  default_end?: string
  /** City: 1 asks for province and city, anything else for the district too. */
  default_type?: number
}

/** A field as the shop defines it. `val` is what the member has filled in earlier. */
export interface FormFieldDefinition {
  id?: number | string
  controller: FormController
  /** "ID_CARD" takes only an identity number, "MOBILE" only a mobile number. */
  name: string
  value?: FormFieldSettings
  val?: string
}

export interface FormField extends FormFieldDefinition {
  value: FormFieldSettings
  /** Several texts are joined by ",", the ends of a range by " - ", regions by "-". */
  val: string
  option_lists?: { value: string, checked: boolean }[]
  img_lists?: string[]
  start_date?: string
  end_date?: string
  start_time?: string
  end_time?: string
  full_address?: string
  select_arr?: '2' | '3'
  default_regions?: string[]
}
