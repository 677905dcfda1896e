/** While the phone records, it neither speaks nor hums: both would be heard. */
export const quiet = { wanted: false }
