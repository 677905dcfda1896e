/** A number that only its owner recognises. */
export const maskedMobile = (mobile: string) => mobile.replace(/^(.{3}).{0,4}/, '$1****')
