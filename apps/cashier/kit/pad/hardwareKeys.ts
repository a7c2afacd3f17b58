import type { ListeningPad } from './listeningPad';

/** Android hands the keys of a connected keyboard to text fields alone. */
export const listenToKeyboard = (_pad: ListeningPad) => () => {};
