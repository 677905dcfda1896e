/**
 * The phone's own payment, as the client finds it on its page (see src/shell/platformPayment.ts). This one takes no
 * money but lets a tester say how it goes.
 */
const look = `
  :host { position: fixed; inset: 0; z-index: 2000; display: flex; align-items: flex-end; background: rgb(0 0 0 / 45%); }
  section { width: 100%; padding: 22px 20px calc(20px + env(safe-area-inset-bottom)); border-radius: 14px 14px 0 0; background: #f7f7f7; text-align: center; font: 15px/1.5 system-ui, sans-serif; color: #222; }
  p { margin: 0; color: #888; font-size: 13px; }
  strong { display: block; margin: 6px 0 18px; font-size: 34px; font-variant-numeric: tabular-nums; }
  button { display: block; width: 100%; height: 46px; margin-top: 10px; border: 0; border-radius: 8px; background: #fff; color: inherit; font: inherit; }
  button:first-of-type { background: #07c160; color: #fff; }
`

const post = (name, fields) => fetch(`/dev/${name}`, { method: 'POST', body: new URLSearchParams(fields) })

async function requestPayment({ provider, package: payment }) {
  const charges = await (await fetch('/dev/platform/charges')).json()
  const charge = charges.find(known => known.package === payment)
  if (!charge) throw { errMsg: 'requestPayment:fail unknown package' }

  const sheet = document.createElement('phone-payment')
  const root = sheet.attachShadow({ mode: 'open' })
  const style = new CSSStyleSheet()
  style.replaceSync(look)
  root.adoptedStyleSheets = [style]
  const section = document.createElement('section')
  section.setAttribute('role', 'dialog')
  section.setAttribute('aria-label', '手机支付')
  const title = document.createElement('p')
  title.textContent = provider === 'alipay' ? '支付宝支付' : '微信支付'
  const amount = document.createElement('strong')
  amount.textContent = `¥${charge.money}`
  section.append(title, amount)

  const outcome = await new Promise(resolve => {
    for (const name of ['付款', '取消支付', '付款失败', '付款，但丢失结果']) {
      const button = document.createElement('button')
      button.textContent = name
      button.onclick = () => resolve(name)
      section.append(button)
    }
    root.append(section)
    document.body.append(sheet)
  })
  sheet.remove()
  if (outcome === '取消支付') throw { errMsg: 'requestPayment:fail cancel' }
  if (outcome === '付款失败') throw { errMsg: 'requestPayment:fail 银行卡余额不足' }
  await post('platform/pay', { package: payment })
  if (outcome !== '付款') await new Promise(() => {})
  return { errMsg: 'requestPayment:ok' }
}

window.tavrinPhone = { requestPayment }
