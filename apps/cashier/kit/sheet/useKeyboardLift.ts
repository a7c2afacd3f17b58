/*
 * Turns the keyboard's events into a lift and records each height under the `shownKind` that the
 * focused field has set. Fields share `tracking` and can lift the sheet themselves through
 * `applyHeight`.
 */
import { useEffect, useState } from 'react';
import { Keyboard } from 'react-native';
import { newTracking } from './sheetKeyboard';

/** By how much the keyboard covers a sheet, kept while one kind of keyboard gives way to another. */
export function useKeyboardLift() {
  const [lift, setLift] = useState(0);
  const [tracking] = useState(newTracking);

  useEffect(() => {
    tracking.active = true;
    tracking.applyHeight = setLift;
    const shown = Keyboard.addListener('keyboardDidShow', ({ endCoordinates }) => {
      const height = Math.max(0, Math.round(endCoordinates.height));
      if (tracking.shownKind && Date.now() >= tracking.holdKindUntil) {
        tracking.heights.set(tracking.shownKind, height);
      }
      setLift(height);
    });
    const hidden = Keyboard.addListener('keyboardDidHide', () => {
      // During a cycle the keyboard is about to return: 0 would drop the sheet in between.
      if (!tracking.cancelCycle) setLift(0);
    });
    return () => {
      tracking.active = false;
      // A cycle under way would otherwise still focus its field after the unmount.
      tracking.cancelCycle?.();
      shown.remove();
      hidden.remove();
      setLift(0);
    };
  }, [tracking]);

  return { lift, tracking };
}
