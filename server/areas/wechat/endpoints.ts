import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'

// Every code belongs to the only account that the platform has here.
shop.forAnyone('/wechat/api/wechat/authcodetoopenid', form => form.text('code')
  ? { userinfo: { nickName: '微信里的我', avatarUrl: 'upload/avatar/weixin.jpg' } }
  : refuse('授权码无效'))
