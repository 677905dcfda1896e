/** The shared state and everything that changes it. */
export * from './cart'
export * from './site'
export * from './state'
