import { moduleState } from '@meradin/domain/outlet/moduleState';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { useOpenBook } from './openBook';

/** Shows a guest the menu; missing where the outlet has no book. */
export function useShowMenu(): (() => void) | undefined {
  const open = useOpenBook();
  return moduleState(useTillOutlet(), 'buku_menu') === 'on' ? () => void open() : undefined;
}
