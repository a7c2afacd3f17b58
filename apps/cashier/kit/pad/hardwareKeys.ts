import { appModalKeyboardIsMine } from '../modal/appModalStack';
import { listenForScans } from '../scan/scanListeners';
import type { ListeningPad } from './listeningPad';

/** Android hands the keys of a connected keyboard to text fields alone: of a scanner, pads hear the whole code. */
export const listenToKeyboard = ({ entry, scanned }: ListeningPad): (() => void) =>
  scanned
    ? listenForScans(({ code }) => {
        if (appModalKeyboardIsMine(entry)) scanned(code);
      })
    : () => {};
