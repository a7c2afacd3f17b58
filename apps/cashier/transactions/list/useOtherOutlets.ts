import { isForOutlet } from '@meradin/domain/outlet/isForOutlet';
import { useOutlets } from '../../api/outlet/useTillOutlet';
import { useOwnOutlets } from '../../session/useOwnOutlets';

/** Where else the person at the till works. */
export function useOtherOutlets(here: string): string[] {
  const own = useOwnOutlets();
  return useOutlets()
    .map(({ id }) => id)
    .filter((id) => id !== here && isForOutlet(own, id));
}
