import { useIsSideways } from '../kit/phone/useIsSideways';
import { LARGE_SHEET_MARGIN, useLargeSheetSize } from '../kit/sheet/useLargeSheetSize';

export const METHODS_WIDTH = 290;
export const SIDEWAYS_METHODS_WIDTH = 200;

/** What stands above and below the keys of the pad. */
const BESIDE_KEYS = { tablet: 392, phone: 574, lowPhone: 446, tightPhone: 384, sideways: 160 };
/** For the pad with its ready-made amounts beside the methods; in a narrower sheet they stand above it, as on a phone. */
const LEAST_PANEL_WIDTH = 380;
export const LEAST_KEY_HEIGHT = 44;
const MOST_KEY_HEIGHT = 78;

export interface SheetSize {
  /** Also a tablet held upright that has no room for two columns. */
  isPhone: boolean;
  /** A phone on which the pad needs the room that the figures take elsewhere. */
  isLow: boolean;
  /** An upright phone so low that there is no room to spare anywhere. */
  isTight: boolean;
  /** A phone on its side: all that stands above the pad elsewhere stands beside it. */
  isSideways: boolean;
  width: number;
  height: number;
  /** Of the panel with the pad. */
  panelWidth: number;
  /** Of what the guest hands over and gets back. */
  figuresWidth: number;
  keyHeight: number;
}

/** The keys take what room the sheet leaves them. */
export function useSheetSize(): SheetSize {
  const { width, height, ...sheet } = useLargeSheetSize();
  const besideMethods = width - METHODS_WIDTH - 2 * LARGE_SHEET_MARGIN;
  const isPhone = sheet.isPhone || besideMethods < LEAST_PANEL_WIDTH;
  const isSideways = useIsSideways();
  const isLow = isPhone && height < BESIDE_KEYS.phone + 4 * LEAST_KEY_HEIGHT;
  const isTight = isPhone && !isSideways && height < BESIDE_KEYS.lowPhone + 4 * LEAST_KEY_HEIGHT;
  const size = isSideways
    ? 'sideways'
    : isTight
      ? 'tightPhone'
      : isLow
        ? 'lowPhone'
        : isPhone
          ? 'phone'
          : 'tablet';
  const keyHeight = Math.floor((height - BESIDE_KEYS[size]) / 4);
  const panelWidth = isSideways ? width - SIDEWAYS_METHODS_WIDTH - 32 : isPhone ? width - 32 : besideMethods;
  return {
    isPhone,
    isLow,
    isTight,
    isSideways,
    width,
    height,
    panelWidth,
    figuresWidth: isSideways ? Math.round(panelWidth * 0.52) : panelWidth,
    keyHeight: Math.min(MOST_KEY_HEIGHT, Math.max(LEAST_KEY_HEIGHT, keyHeight)),
  };
}
