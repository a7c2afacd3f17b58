import type { KelasEnrolment, KelasSession } from '@meradin/wire/classes/classes';
import { peekClassSettings } from '../api/classes/classes';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { langToLocale } from '../i18n/lang';
import { dayLabel } from '../kit/dates/dayLabel';
import { clockAt } from '../kit/format/clock';
import { printSessionSlip } from '../membership/sale/memberSlips';
import { ensureCanPrint } from '../printer/printSupport';

/** For those who have just come by a package, where the outlet wants it. */
export function printSessions(session: KelasSession, places: readonly KelasEnrolment[]): void {
  const { outlet_id, name: className, date, starts_at } = session;
  const paid = places.filter(({ sessions_left }) => sessions_left !== null);
  if (paid.length === 0 || !peekClassSettings(outlet_id)?.print_paket_use_slip || !ensureCanPrint()) return;
  const locale = langToLocale('ID');
  const atLabel = `${dayLabel(date, locale)} ${clockAt(starts_at, locale)}`;
  for (const { id, name: memberName, paid_with: packageName, sessions_left } of paid) {
    const sessionsLeft = Math.max(0, (sessions_left ?? 0) - 1);
    void printSessionSlip(
      {
        tenantName: getTillOutlet()?.name ?? '',
        memberName,
        packageName,
        sessionsLeft,
        className,
        atLabel,
      },
      `kelas-paket:${id}:${Date.now()}`,
    );
  }
}
