import { moduleState } from '@meradin/domain/outlet/moduleState';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { GUEST_BOOK_EXPLAINER_KEY } from '../../api/storage/keys';
import { useShowMenu } from '../../menuBook/useShowMenu';
import { createStore } from '../../platform/createStore';
import { wasSeen } from '../../shell/seenMarks';
import type { MenuChipActions } from '../../shell/tablet/MenuChip';
import { useGuestStart } from '../guestNav';

/** What stands open of it, above tablet and phone alike. */
export const guestMenuSheet = createStore<'choices' | 'aboutBook' | null>(null);

/** What this outlet can put into its guests' hands. `onPress` is for a button that stands for all of it. */
export function useGuestMenu(): MenuChipActions & { onPress?: () => void } {
  const showMenu = useShowMenu();
  const start = useGuestStart();
  const onModeMeja = moduleState(useTillOutlet(), 'mode_meja') === 'on' ? start : undefined;
  // Whoever has never seen a book wouldn't find the way back.
  const onShowMenu =
    showMenu && (() => (wasSeen(GUEST_BOOK_EXPLAINER_KEY) ? showMenu() : guestMenuSheet.set('aboutBook')));
  const onPress = onShowMenu && onModeMeja ? () => guestMenuSheet.set('choices') : (onShowMenu ?? onModeMeja);
  return { onShowMenu, onModeMeja, onPress };
}
