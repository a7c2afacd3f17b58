import { Platform, type ViewStyle } from 'react-native';

/**
 * Fills what it stands in, and nothing that changes in it moves anything else: a browser then lays out no more than
 * this, where it would otherwise go through the whole page.
 */
export const enclosed = {
  position: 'absolute',
  top: 0,
  left: 0,
  width: '100%',
  height: '100%',
  ...(Platform.OS === 'web' && { contain: 'strict' }),
} as ViewStyle;
