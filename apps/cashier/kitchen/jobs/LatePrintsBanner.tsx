/*
 * Turns the shared list of late jobs into a banner that opens a sheet for the first of them.
 * Printing or dropping that job changes the list, which renders the banner again with the next
 * one; the sheet is keyed by job id, so each job starts with fresh state.
 */
import { useState } from 'react';
import { clockNow } from '../../api/http/serverClock';
import { useT } from '../../i18n/I18nProvider';
import { firstNames } from '../../kit/format/firstNames';
import { elapsedMins } from '../../kit/format/orderAge';
import { I } from '../../kit/icons/I';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { canPrintKitchenTickets } from '../../printer/kitchenConnected';
import { TicketsBanner } from '../TicketsBanner';
import { LatePrintSheet } from './LatePrintSheet';
import { useFailedHere, useOverduePrints } from './overduePrints';

/** Tells of tickets that the kitchen's device hasn't printed, and that this till won't print by itself. */
export function LatePrintsBanner({ inset }: { inset?: string }) {
  const t = useT();
  const tone = useThemeOnly().tonesGold;
  const jobs = useOverduePrints();
  const failed = useFailedHere();
  const [isOpen, setOpen] = useState(false);
  const [oldest] = jobs;
  // Resets the flag during render when the list runs empty. Otherwise the sheet would spring open
  // by itself with the next late ticket.
  if (!oldest && isOpen) setOpen(false);
  if (!oldest) return null;

  const now = clockNow();
  const names = jobs.map(({ order_number, created_at }) =>
    t('kitchenPrint.lateTpl', { number: order_number, m: elapsedMins(created_at, now) }),
  );
  // The first match wins: a missing printer outranks everything, then doubt about the first job,
  // then a failure here of any job in the list.
  const hint = !canPrintKitchenTickets()
    ? 'kitchenPrint.hint.noPrinter'
    : oldest.maybe_printed
      ? 'kitchenPrint.hint.maybe'
      : jobs.some(({ id }) => failed.includes(id))
        ? 'kitchenPrint.hint.bothFailed'
        : 'kitchenPrint.hint.stale';
  return (
    <TicketsBanner
      tone={tone}
      icon={<I.Print size={20} color={tone.fg} />}
      title={t('kitchenPrint.bannerTpl', { n: jobs.length })}
      text={`${firstNames(names)}. ${t(hint)}`}
      lines={2}
      inset={inset}
      onOpen={() => setOpen(true)}
    >
      {isOpen && (
        <LatePrintSheet key={oldest.id} job={oldest} count={jobs.length} onClose={() => setOpen(false)} />
      )}
    </TicketsBanner>
  );
}
