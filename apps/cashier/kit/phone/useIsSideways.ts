import { useWindowDimensions } from 'react-native';
import { useIsPhone } from './useIsPhone';

const TWO_COLUMNS_FROM = 600;

/** A phone on its side: so low that a pad has to stand beside what it types, and wide enough for both. */
export function useIsSideways(): boolean {
  const { width, height } = useWindowDimensions();
  return useIsPhone() && width > height && width >= TWO_COLUMNS_FROM;
}
