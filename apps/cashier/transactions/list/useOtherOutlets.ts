import { useOutlets } from '../../api/outlet/useTillOutlet';
import { useOwnOutlets } from '../../session/useOwnOutlets';

/** Where else the person at the till works. */
export function useOtherOutlets(here: string): string[] {
  const own = useOwnOutlets();
  return useOutlets()
    .map(({ id }) => id)
    .filter((id) => id !== here && (own.length === 0 || own.includes(id)));
}
