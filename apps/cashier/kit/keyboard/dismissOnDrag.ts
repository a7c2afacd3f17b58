import { Platform } from 'react-native';

/**
 * Whoever drags a list is done with typing. In a browser the toolkit can't tell that from a list that got shorter and
 * scrolls by itself, and would take the field's focus away after the first letter.
 */
export const dismissOnDrag = Platform.OS === 'web' ? 'none' : 'on-drag';
