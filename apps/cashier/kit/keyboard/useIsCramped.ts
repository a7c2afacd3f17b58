import { useNoModalAbove } from '../modal/appModalStack';
import { LOW_WINDOW } from '../phone/gridLayout';
import { useKeyboardTop } from './useKeyboardTop';

/** The keyboard leaves so little that whatever stands around the field has to give way. */
export function useIsCramped(): boolean {
  const top = useKeyboardTop();
  // The keyboard of a sheet above is no reason to lay out all below it anew.
  return useNoModalAbove() && top !== null && top < LOW_WINDOW;
}
