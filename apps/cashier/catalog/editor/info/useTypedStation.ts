import { cleanStation } from '@meradin/domain/kitchen/station';
import { changeDraft, useTyped } from '../editorStore';

/** A station that nobody has named before. Whoever types its name and goes on to save wants it, too. */
export function useTypedStation() {
  const [typed = '', setTyped] = useTyped<string>('station');
  const type = (name: string) => setTyped(name.trim() ? name : undefined);
  const choose = (station: string) => {
    setTyped(undefined);
    changeDraft({ kitchenStation: station });
  };
  const add = () => {
    if (typed) choose(cleanStation(typed));
    return true;
  };
  return { typed, type, choose, add };
}
