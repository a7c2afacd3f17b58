import { useIsSideways } from '../kit/phone/useIsSideways';
import { LARGE_SHEET_MARGIN, useLargeSheetSize } from '../kit/sheet/useLargeSheetSize';

export const METHODS_WIDTH = 290;
export const SIDEWAYS_METHODS_WIDTH = 200;

/** In lower sheets of a phone the figures make room for the keys, in still lower ones all margins. */
const LOW_BELOW = 750;
const TIGHT_BELOW = 622;
/** For the pad with its ready-made amounts beside the methods; in a narrower sheet they stand above it, as on a phone. */
const LEAST_PANEL_WIDTH = 380;

export type SheetSize = ReturnType<typeof useSheetSize>;

export function useSheetSize() {
  const { width, height, ...sheet } = useLargeSheetSize();
  const besideMethods = width - METHODS_WIDTH - 2 * LARGE_SHEET_MARGIN;
  const isPhone = sheet.isPhone || besideMethods < LEAST_PANEL_WIDTH;
  const isSideways = useIsSideways();
  const isLow = isPhone && height < LOW_BELOW;
  const isTight = isPhone && !isSideways && height < TIGHT_BELOW;
  const panelWidth = isSideways ? width - SIDEWAYS_METHODS_WIDTH - 32 : isPhone ? width - 32 : besideMethods;
  return {
    /** Also a tablet held upright that has no room for two columns. */
    isPhone,
    /** A phone on which the pad needs the room that the figures take elsewhere. */
    isLow,
    /** An upright phone so low that there is no room to spare anywhere. */
    isTight,
    /** A phone on its side: all that stands above the pad elsewhere stands beside it. */
    isSideways,
    width,
    height,
    /** Of the panel with the pad. */
    panelWidth,
    /** Of what the guest hands over and gets back. */
    figuresWidth: isSideways ? Math.round(panelWidth * 0.52) : panelWidth,
  };
}
