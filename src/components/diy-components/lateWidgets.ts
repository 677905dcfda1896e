import type { Component } from 'vue'

/** All widgets except the everyday ones. They have a file of their own, since the first page of most shops needs none of them. */
export const lateWidgets = import.meta.glob<Component>(
  ['./**/Diy*.vue', '!./**/Diy{Text,Notice,ImgAds,GraphicNav,IndexPage,RubikCube,Search,HorzBlank,Group,CompExtend}.vue'],
  { import: 'default' },
)
