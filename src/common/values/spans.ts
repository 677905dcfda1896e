/** Spans of time. The shop and most notes count seconds, timers and the phone's clock milliseconds. */
export const HOUR_IN_MS = 3_600_000
export const DAY_IN_MS = 24 * 3_600_000
export const HOUR_IN_SECONDS = 3600
export const DAY_IN_SECONDS = 86_400
