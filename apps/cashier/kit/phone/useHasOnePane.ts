import { useWindowDimensions } from 'react-native';
import { useIsPhone } from './useIsPhone';

const TWO_FROM = 900;

/** Whether what is chosen from a list takes its place: beside each other both would be too narrow to read. */
export function useHasOnePane(): boolean {
  const { width } = useWindowDimensions();
  return useIsPhone() || width < TWO_FROM;
}
