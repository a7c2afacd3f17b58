import { useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useIsPhone } from '../../kit/phone/useIsPhone';

const MARGIN = 24;
export const TRAY_WIDTH = 400;
/** What stands above and below the keys of the pad. */
const BESIDE_KEYS = { tablet: 312, phone: 290 };
/** So much of the list stays in sight above a phone's pad. */
const LIST_HEIGHT = 208;

export interface CloseSize {
  isPhone: boolean;
  width: number;
  height: number;
  /** Of the paper beside the tray, without its margins. */
  room: number;
  keyHeight: number;
}

/** As large as the sheet for payments, so that the till keeps one shape; the keys take what room is left. */
export function useCloseSize(): CloseSize {
  const window = useWindowDimensions();
  const insets = useSafeAreaInsets();
  const isPhone = useIsPhone();
  const free = window.height - insets.top - insets.bottom;
  const width = isPhone ? window.width : Math.min(960, window.width - 2 * MARGIN);
  const height = isPhone ? free - 8 : Math.min(704, free - 2 * MARGIN);
  const forKeys = height - (isPhone ? BESIDE_KEYS.phone + LIST_HEIGHT : BESIDE_KEYS.tablet);
  return {
    isPhone,
    width,
    height,
    room: isPhone ? width - 32 : width - TRAY_WIDTH - 2 * MARGIN,
    keyHeight: Math.min(isPhone ? 56 : 78, Math.max(44, Math.floor(forKeys / 4))),
  };
}
