/**
 * Stands in for the services that the phone puts on the client's page (see src/shell/phone/platformPayment.ts and faceCheck.ts).
 * It takes no money and checks no face: the tester chooses the outcome.
 */
const look = `
  dialog { box-sizing: border-box; width: 100%; max-width: none; margin: auto 0 0; border: 0; padding: 22px 20px calc(20px + env(safe-area-inset-bottom)); border-radius: 14px 14px 0 0; background: #f7f7f7; text-align: center; font: 15px/1.5 system-ui, sans-serif; color: #222; }
  dialog::backdrop { background: rgb(0 0 0 / 45%); }
  p { margin: 0; color: #666; font-size: 13px; }
  strong { display: block; margin: 6px 0 18px; font-size: 34px; font-variant-numeric: tabular-nums; }
  button { display: block; width: 100%; height: 46px; margin-top: 10px; border: 0; border-radius: 8px; background: #fff; color: inherit; font: inherit; }
  button:first-of-type { background: #067c3e; color: #fff; }
`

const post = (name, fields) => fetch(`/dev/${name}`, { method: 'POST', body: new URLSearchParams(fields) })

/** Shows a sheet and promises the name of the button that was tapped. The Escape key counts as `refusal`. */
async function showSheet({ label, title, headline, buttons, refusal }) {
  const sheet = document.createElement('phone-sheet')
  const root = sheet.attachShadow({ mode: 'open' })
  const style = new CSSStyleSheet()
  style.replaceSync(look)
  root.adoptedStyleSheets = [style]
  const dialog = document.createElement('dialog')
  dialog.setAttribute('aria-label', label)
  const small = document.createElement('p')
  small.textContent = title
  const large = document.createElement('strong')
  large.textContent = headline
  dialog.append(small, large)

  const answer = await new Promise(resolve => {
    for (const name of buttons) {
      const button = document.createElement('button')
      button.textContent = name
      button.onclick = () => resolve(name)
      dialog.append(button)
    }
    dialog.oncancel = () => resolve(refusal)
    // Otherwise the client would handle the key itself.
    dialog.onkeydown = event => event.stopPropagation()
    root.append(dialog)
    document.body.append(sheet)
    dialog.showModal()
  })
  dialog.close()
  sheet.remove()
  return answer
}

const silence = () => new Promise(() => {})

async function requestPayment({ provider, package: payment }) {
  const charges = await (await fetch('/dev/platform/charges')).json()
  const charge = charges.find(known => known.package === payment)
  if (!charge) throw { errMsg: 'requestPayment:fail unknown package' }

  const outcome = await showSheet({
    label: '手机支付', title: provider === 'alipay' ? '支付宝支付' : '微信支付', headline: `¥${charge.money}`,
    buttons: ['付款', '取消支付', '付款失败', '付款，但丢失结果'], refusal: '取消支付',
  })
  if (outcome === '取消支付') throw { errMsg: 'requestPayment:fail cancel' }
  if (outcome === '付款失败') throw { errMsg: 'requestPayment:fail 银行卡余额不足' }
  await post('platform/pay', { package: payment })
  return outcome === '付款' ? { errMsg: 'requestPayment:ok' } : silence()
}

/** The name that each face check expects, and the result of each, by the id of the check. */
const people = new Map()
const results = new Map()

const faceCheck = {
  getMetaInfo: async () => 'stand-in',
  async getCertifyId({ realName }) {
    const certifyId = crypto.getRandomValues(new Uint32Array(2)).join('-')
    people.set(certifyId, realName)
    return { certifyId }
  },
  async verify({ certifyId }) {
    const outcome = await showSheet({
      label: '人脸验证', title: '请正对手机', headline: people.get(certifyId),
      buttons: ['是本人', '是别人', '放弃验证', '手机没有回应'], refusal: '放弃验证',
    })
    if (outcome === '放弃验证') throw { errMsg: '用户取消了人脸验证' }
    if (outcome === '手机没有回应') return silence()
    results.set(certifyId, outcome === '是本人' ? 'SUCCESS' : 'FAIL')
  },
  getAuthResult: async certifyId => ({ authState: results.get(certifyId) }),
}

window.tavrinPhone = { requestPayment, faceCheck }
