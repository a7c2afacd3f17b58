import { useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useIsPhone } from '../phone/useIsPhone';

export const LARGE_SHEET_MARGIN = 24;

/** The same for all sheets that stand in for a screen, so that the till keeps one shape. */
export function useLargeSheetSize() {
  const window = useWindowDimensions();
  const insets = useSafeAreaInsets();
  const isPhone = useIsPhone();
  const free = window.height - insets.top - insets.bottom;
  const around = 2 * LARGE_SHEET_MARGIN;
  return {
    isPhone,
    width: isPhone ? window.width : Math.min(960, window.width - around),
    height: isPhone ? free - 8 : Math.min(704, free - around),
  };
}
