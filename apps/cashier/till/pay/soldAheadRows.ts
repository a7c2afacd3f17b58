import { businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { clockNow } from '../../api/http/serverClock';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { getCatalog } from '../../catalog/useCatalog';
import { courseRows } from '../../courses/courseReceipt';
import { planOfLine } from '../../membership/sale/memberLines';
import { memberReceiptRows } from '../../membership/sale/receiptRows';
import type { CartLine } from '../../order/cartLine';

/** What a line gives its customer beyond today, as the receipt says it. */
export function soldAheadRows(line: CartLine): string[] {
  const { kelas, kursus } = line;
  if (kelas?.label) return [kelas.label];
  const { knownItemsById } = getCatalog();
  if (kursus?.participant) return courseRows(line, knownItemsById);
  const plan = planOfLine(line, knownItemsById);
  if (!plan) return [];
  const today = businessToday(clockNow(), outletClock(getTillOutlet()));
  return memberReceiptRows(line.member, { dayPass: plan.day_pass === true, today });
}
