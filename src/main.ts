import 'vant/es/style/css-variables.css'
import '@/shell/base.css'
import { startClient } from '@/shell/client'
import { client } from './application'

startClient(client, import.meta.env.BASE_URL)
