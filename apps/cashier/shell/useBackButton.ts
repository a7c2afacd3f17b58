import { useEffect, useState } from 'react';
import { leaveApp, onBackButton } from '../platform/backButton';
import { openView } from './currentView';

/**
 * The system's back button goes back to what led here, be it within the view, then to the first view, and then asks
 * before it leaves.
 */
export function useBackButton(current: string, first: string, leave: (() => void) | undefined) {
  const [open, setOpen] = useState(false);
  useEffect(
    () =>
      onBackButton(() => {
        if (leave) leave();
        else if (current !== first) openView(first);
        else if (leaveApp) setOpen(true);
        else return false;
        return true;
      }),
    [current, first, leave],
  );
  return { open, onClose: () => setOpen(false) };
}
