import { LARGE_SHEET_MARGIN, useLargeSheetSize } from '../../kit/sheet/useLargeSheetSize';

export const TRAY_WIDTH = 400;
/** What stands above and below the keys of the pad. */
const BESIDE_KEYS = { tablet: 312, phone: 290 };
/** So much of the list stays in sight above a phone's pad. */
const LIST_HEIGHT = 208;

const ROOMY = 380;

export interface CloseSize {
  isPhone: boolean;
  width: number;
  height: number;
  /** Of the paper beside the tray, without its margins. */
  room: number;
  /** Two things fit side by side there, which they don't on phones and on tablets held upright. */
  isRoomy: boolean;
  keyHeight: number;
}

/** The keys take what room the sheet leaves them. */
export function useCloseSize(): CloseSize {
  const { isPhone, width, height } = useLargeSheetSize();
  const forKeys = height - (isPhone ? BESIDE_KEYS.phone + LIST_HEIGHT : BESIDE_KEYS.tablet);
  const room = isPhone ? width - 32 : width - TRAY_WIDTH - 2 * LARGE_SHEET_MARGIN;
  return {
    isPhone,
    width,
    height,
    room,
    isRoomy: !isPhone && room >= ROOMY,
    keyHeight: Math.min(isPhone ? 56 : 78, Math.max(44, Math.floor(forKeys / 4))),
  };
}
