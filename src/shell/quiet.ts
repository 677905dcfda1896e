/** While the phone records, it neither speaks nor vibrates: both would be heard in the recording. */
export const quiet = { wanted: false }
