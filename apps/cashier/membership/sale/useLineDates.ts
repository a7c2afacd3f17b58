import { businessToday } from '@meradin/domain/schedule/businessDay';
import { clockNow } from '../../api/http/serverClock';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useCart } from '../../cart/cartStore';
import { useCatalog } from '../../catalog/useCatalog';
import type { CartLine } from '../../order/cartLine';
import { useOutletMembers } from '../members/useOutletMembers';
import { datesOfLines, type MemberDates } from './memberLines';

export interface LineDates extends MemberDates {
  name: string;
  today: string;
}

/** For whom the membership of a line is, and its days, after what stands above it; null while nobody is named. */
export function useLineDates(line: CartLine): LineDates | null {
  const cart = useCart((now) => now);
  const { rowsFor, clock } = useOutletMembers(useTillOutlet());
  const { knownItemsById: items } = useCatalog();
  const person = line.member?.beneficiary ?? cart.customer;
  const today = businessToday(clockNow(), clock);
  const dates = person && datesOfLines(cart, { items, saleDate: today, rowsFor }).get(line.id);
  return dates ? { ...dates, name: person.name, today } : null;
}
