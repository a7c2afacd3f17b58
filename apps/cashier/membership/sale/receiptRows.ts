import type { ReceiptRow } from '@meradin/domain/bill/receiptRows';
import { dayOfISO } from '@meradin/domain/schedule/calendarDay';
import type { SoldMembership } from '../../order/serviceLine';

const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'Mei', 'Jun', 'Jul', 'Agu', 'Sep', 'Okt', 'Nov', 'Des'];

/** "8 Nov 2026" as receipts say it; nothing for what is no day. */
export function receiptDay(day: string): string {
  if (dayOfISO(day) === null) return '';
  const [year, month, date] = day.split('-').map(Number);
  return `${date} ${MONTHS[month! - 1]} ${year}`;
}

/** What stands below a membership on its receipt: whose it is, and for which days. */
export function memberReceiptRows(
  member: SoldMembership | undefined,
  { dayPass, today }: { dayPass: boolean; today: string },
): ReceiptRow[] {
  const { beneficiary, claim, memberNo } = member ?? { beneficiary: null, claim: null, memberNo: null };
  const whose = beneficiary
    ? [{ name: `Untuk: ${beneficiary.name}${memberNo ? ` (${memberNo})` : ''}` }]
    : [];
  if (dayPass) return [...whose, { text: `Masuk: ${receiptDay(today)}` }, { text: 'Berlaku hari ini saja' }];
  if (!claim) return whose;
  const days = `${receiptDay(claim.startsOn)} s/d ${receiptDay(claim.endsOn)}`;
  return [...whose, { text: `${claim.renewal ? 'Perpanjang:' : 'Berlaku'} ${days}` }];
}
