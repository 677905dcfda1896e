/** The frame of a page: its bar, its colours, its gestures. */
export interface PageStyle {
  title: string
  /** "custom": the page draws its own bar. */
  navigationStyle: 'default' | 'custom'
  enablePullDownRefresh: boolean
  /** The page itself stands still; its own areas scroll. */
  disableScroll: boolean
  /** Going back from this page leaves the application. */
  quitOnBack: boolean
  navigationBarTextStyle: 'black' | 'white'
  navigationBarBackgroundColor: string
  backgroundColor: string
  backgroundColorTop: string
  backgroundColorBottom: string
  backgroundTextStyle: 'dark' | 'light'
}
