import { Platform } from 'react-native';

/** A tapped control must not keep the focus: the Enter at the end of a scanned barcode would press it again. */
export function releaseFocus(): void {
  if (Platform.OS === 'web') (document.activeElement as HTMLElement | null)?.blur();
}
