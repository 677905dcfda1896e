/** A key that the phone's input method has taken, to choose a word with it; some browsers tell it by the code alone. */
export const isForComposing = ({ isComposing, keyCode }: KeyboardEvent) => isComposing || keyCode === 229
