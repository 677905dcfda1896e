/** A link that the shop's decoration, adverts and the bottom navigation carry. */
export interface DiyLink {
  name?: string
  title?: string
  /** Page address with its query. */
  wap_url?: string
  parent?: string
  /** Another mini program, opened at `page`. */
  appid?: string
  page?: string
  /** The number to call when `name` is "MOBILE". */
  mobile?: string | number
}

export interface DiyIconStyle {
  /** Per cent of the icon box. */
  fontSize?: number
  /** One colour is drawn as it is, several as a gradient. */
  iconColor?: string[]
  iconColorDeg?: number
  iconBgColor?: string[]
  iconBgColorDeg?: number
  iconBgImg?: string
  /** Per cent. */
  bgRadius?: number
}

export interface TabBarItem {
  id: number | string
  text: string
  link?: DiyLink
  icon_type: 'img' | 'icon'
  selected_icon_type: 'img' | 'icon'
  /** An image path, or the class names of a glyph. */
  iconPath: string
  selectedIconPath: string
  style?: DiyIconStyle
  selected_style?: DiyIconStyle
  imgWidth?: string
  imgHeight?: string
  iconClass?: string
}

export interface TabBar {
  /** 1 icon and label, 2 icon only, 3 label only. */
  type: 1 | 2 | 3
  /** "default" labels take their icon's colours, "diy" ones the bar's text colours. */
  theme: string
  backgroundColor: string
  textColor: string
  textHoverColor: string
  bulge?: boolean
  imgType?: number
  iconColor?: string
  iconHoverColor?: string
  list: TabBarItem[]
}

/** The contents of a navigation bar; decorated pages carry them in their global settings. */
export interface NavBarRecord {
  /** 1 title, 2 picture and title, 3 picture and search box, 4 store chooser. */
  navStyle?: number | string
  title?: string
  textNavColor?: string
  topNavColor?: string
  /** The bar stays transparent until the page has scrolled. */
  topNavBg?: boolean | number | string
  topNavImg?: string
  /** Where the title of style 1 stands. */
  textImgPosLink?: 'left' | 'center'
  /** Opened by a tap on title or picture. */
  moreLink?: DiyLink
}
