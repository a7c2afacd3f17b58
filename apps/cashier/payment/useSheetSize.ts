import { useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useIsPhone } from '../kit/phone/useIsPhone';

export const METHODS_WIDTH = 290;
const MARGIN = 24;

/** What stands above and below the keys of the pad. */
const BESIDE_KEYS = { tablet: 392, phone: 574, lowPhone: 446 };
export const LEAST_KEY_HEIGHT = 44;
const MOST_KEY_HEIGHT = 78;

export interface SheetSize {
  isPhone: boolean;
  /** A phone on which the pad needs the room that the figures take elsewhere. */
  isLow: boolean;
  width: number;
  height: number;
  /** Of the panel with the pad. */
  panelWidth: number;
  keyHeight: number;
}

/** The sheet as large as it is drawn for, or as the window lets it be; the keys take what room is left. */
export function useSheetSize(): SheetSize {
  const window = useWindowDimensions();
  const insets = useSafeAreaInsets();
  const isPhone = useIsPhone();
  const free = window.height - insets.top - insets.bottom;
  const width = isPhone ? window.width : Math.min(960, window.width - 2 * MARGIN);
  const height = isPhone ? free - 8 : Math.min(704, free - 2 * MARGIN);
  const isLow = isPhone && height < BESIDE_KEYS.phone + 4 * LEAST_KEY_HEIGHT;
  const size = isLow ? 'lowPhone' : isPhone ? 'phone' : 'tablet';
  const keyHeight = Math.floor((height - BESIDE_KEYS[size]) / 4);
  return {
    isPhone,
    isLow,
    width,
    height,
    panelWidth: isPhone ? width - 32 : width - METHODS_WIDTH - 2 * MARGIN,
    keyHeight: Math.min(MOST_KEY_HEIGHT, Math.max(LEAST_KEY_HEIGHT, keyHeight)),
  };
}
