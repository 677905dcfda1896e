import { mapStorageKeys } from '@/shell/phone/storage'
import { config } from '../config'

const getStorageKey = (key: string) => config.storagePrefix + key

/** From now on every key is stored with the client's prefix. */
export const installStoragePrefix = () => mapStorageKeys(getStorageKey)
