/** Whether the phone's input method has taken a key, to choose a word with it. Some browsers tell this by the key's code alone. */
export const isForComposing = ({ isComposing, keyCode }: KeyboardEvent) => isComposing || keyCode === 229
