/** The colour themes that the shop chooses from. Values stand as the style sheets use them. */

interface ThemeColors {
  main: string
  aux: string
  bg?: string
  bgShallow?: string
  promotion?: string
  promotionAux?: string
  mainShallow: string
  price?: string
  goodsPrice?: string
  btnText?: string
  goodsCoupon?: string
  goodsCorner?: string
  superMember?: [startBg: string, endBg: string, startText: string, endText: string]
}

function theme(name: string, colors: ThemeColors) {
  const { main, aux, bg = main, bgShallow = bg, promotion = bg, promotionAux = aux } = colors
  const price = colors.price ?? 'rgba(252,82,39,1)'
  const [startBg, endBg, startText, endText] = colors.superMember ?? ['#7c7878', '#201a18', '#FFDBA6', '#FFEBCA']
  return {
    name,
    main_color: main,
    aux_color: aux,
    bg_color: bg,
    bg_color_shallow: bgShallow,
    promotion_color: promotion,
    promotion_aux_color: promotionAux,
    main_color_shallow: colors.mainShallow,
    price_color: price,
    btn_text_color: colors.btnText ?? '#FFFFFF',
    goods_detail: {
      goods_price: colors.goodsPrice ?? price,
      promotion_tag: bg,
      goods_card_bg: '#201A18',
      goods_card_bg_shallow: '#7C7878',
      goods_card_color: '#FFD792',
      goods_coupon: colors.goodsCoupon ?? '#FC5227',
      goods_cart_num_corner: colors.goodsCorner ?? '#FC5227',
      goods_btn_color: bg,
      goods_btn_color_shallow: promotionAux,
    },
    pintuan: {
      pintuan_label_bg: '#F7B500',
      pintuan_label_color: '#FFFFFF',
      pintuan_color: '#FA6400',
      pintuan_promotion_color: '#FA3A1D',
      pintuan_promotion_aux_color: '#FD9A01',
    },
    super_member: {
      super_member_start_bg: startBg,
      super_member_end_bg: endBg,
      super_member_start_text_color: startText,
      super_member_end_text_color: endText,
    },
    bargain: { bargain_promotion_color: '#F0353E', bargain_promotion_aux_color: '#FD9A01' },
    seckill: { seckill_promotion_color: '#F83530', seckill_promotion_aux_color: '#FD9A01' },
    giftcard: { giftcard_promotion_color: '#FF3369', giftcard_promotion_aux_color: '#F7B500' },
    groupby: { groupby_promotion_color: '#E64136', groupby_promotion_aux_color: '#F7B500' },
  }
}

export type Theme = ReturnType<typeof theme>

export const defaultTheme = theme('default', {
  main: '#F4391c', aux: '#F7B500', bg: '#FF4646', mainShallow: '#FFF4F4', price: 'rgb(252,82,39)', goodsPrice: 'rgb(252,82,39,1)',
})

export const themeTable: Readonly<Record<string, Theme>> = {
  default: defaultTheme,
  green: theme('green', { main: '#19C650', aux: '#FA6400', mainShallow: '#F0FFF5' }),
  blue: theme('blue', { main: '#36ABFF', aux: '#FA6400', promotion: '#36ABFF ', mainShallow: '#E2F3FF' }),
  pink: theme('pink', { main: '#FF407E', aux: '#F7B500', mainShallow: '#FFF5F8' }),
  gold: theme('gold', { main: '#CFAF70', aux: '#444444', mainShallow: '#FFFAF1' }),
  purple: theme('purple', { main: '#A253FF', aux: '#222222', mainShallow: '#F8F3FF' }),
  yellow: theme('yellow', { main: '#FFD009', aux: '#1D262E', mainShallow: '#FFFBEF', btnText: '#303133' }),
  black: theme('black', {
    main: '#222222', aux: '#FFFFFF', bgShallow: '#333333', promotionAux: '#FA8B00', mainShallow: '#efefef', price: 'rgba(255,0,0,1)',
    goodsCoupon: '#222222', goodsCorner: '#FF0000', superMember: ['#fadcb5', '#f6bd74', '#ab6126', '#d19336'],
  }),
}
