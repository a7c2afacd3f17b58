import { useIsSideways } from '../../kit/phone/useIsSideways';
import { LARGE_SHEET_MARGIN, useLargeSheetSize } from '../../kit/sheet/useLargeSheetSize';

export const TRAY_WIDTH = 400;
/** On the lowest phones two rows, below a switch or below a heading of their own; then the keys get room first. */
export const LEAST_LIST_HEIGHT = { belowTop: 104, headed: 138, roomy: 208 };

const ROOMY = 380;

export type CloseSize = ReturnType<typeof useCloseSize>;

export function useCloseSize() {
  const { width, height, ...sheet } = useLargeSheetSize();
  const isSideways = useIsSideways();
  const isPhone = sheet.isPhone && !isSideways;
  const trayWidth = isSideways ? Math.round(width * 0.44) : TRAY_WIDTH;
  const room = isPhone ? width - 32 : width - trayWidth - 2 * LARGE_SHEET_MARGIN;
  return {
    /** One thing below the other; a phone on its side has two columns. */
    isPhone,
    /** So low that nothing may stand between its edges and the keys. */
    isSideways,
    trayWidth,
    width,
    height,
    /** Of the paper beside the tray, without its margins. */
    room,
    /** Two things fit side by side there, which they don't on phones and on tablets held upright. */
    isRoomy: !isPhone && room >= ROOMY,
    keyHeight: isPhone ? 56 : 78,
  };
}
