import { Dimensions } from 'react-native';
import { createStore, useStore } from '../../platform/createStore';
import { focusedField } from './focusedField';

/** The bars of a browser, which come and go by themselves, take less. */
const LEAST_KEYBOARD = 120;

const top = createStore<number | null>(null, 'device');
let free = Dimensions.get('window');

/** A browser tells of its keyboard only by a lower window while somebody types. */
Dimensions.addEventListener('change', ({ window }) => {
  const isLower = window.width === free.width && window.height <= free.height - LEAST_KEYBOARD;
  // Whoever presses a button leaves the field before the keyboard goes: nothing may move under the finger.
  if (isLower && (top.get() !== null || focusedField() !== null)) return top.set(window.height);
  free = window;
  top.set(null);
});

/** Where the keyboard begins, measured from the top of the window; null while it is hidden. */
export const useKeyboardTop = (): number | null => useStore(top);
