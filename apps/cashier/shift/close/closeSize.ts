import { useIsSideways } from '../../kit/phone/useIsSideways';
import { LARGE_SHEET_MARGIN, useLargeSheetSize } from '../../kit/sheet/useLargeSheetSize';

export const TRAY_WIDTH = 400;
/** What stands above and below the keys of the pad. */
const BESIDE_KEYS = { tablet: 312, phone: 290 };
/** So much of the list stays in sight above a phone's pad, where that has room for it. */
const LIST_HEIGHT = 208;
/** Two rows, whatever else there is. */
export const LEAST_LIST_HEIGHT = 104;

const ROOMY = 380;

export interface CloseSize {
  /** One thing below the other; a phone on its side has two columns. */
  isPhone: boolean;
  /** So low that nothing may stand between its edges and the keys. */
  isSideways: boolean;
  width: number;
  height: number;
  trayWidth: number;
  /** Of the paper beside the tray, without its margins. */
  room: number;
  /** Two things fit side by side there, which they don't on phones and on tablets held upright. */
  isRoomy: boolean;
  keyHeight: number;
}

/** The keys take what room the sheet leaves them. */
export function useCloseSize(): CloseSize {
  const { width, height, ...sheet } = useLargeSheetSize();
  const isSideways = useIsSideways();
  const isPhone = sheet.isPhone && !isSideways;
  const trayWidth = isSideways ? Math.round(width * 0.44) : TRAY_WIDTH;
  const forKeys = height - (isPhone ? BESIDE_KEYS.phone + LIST_HEIGHT : BESIDE_KEYS.tablet);
  const room = isPhone ? width - 32 : width - trayWidth - 2 * LARGE_SHEET_MARGIN;
  return {
    isPhone,
    isSideways,
    trayWidth,
    width,
    height,
    room,
    isRoomy: !isPhone && room >= ROOMY,
    keyHeight: Math.min(isPhone ? 56 : 78, Math.max(44, Math.floor(forKeys / 4))),
  };
}
