import { useState } from 'react';
import { getPairing } from '../api/device/pairing';
import { useT } from '../i18n/I18nProvider';
import { firstNames } from '../kit/format/firstNames';
import { I } from '../kit/icons/I';
import { useThemeOnly } from '../kit/theme/useTheme';
import { usePrintJobs } from '../printer/queue';
import { FailedTicketSheet } from './FailedTicketSheet';
import { failedKitchenTickets, ticketShortName } from './failedTickets';
import { TicketsBanner } from './TicketsBanner';

/** Tells of dishes that no cook knows of, because their tickets never reached paper. */
export function KitchenPrintFailedBanner({ inset }: { inset?: string }) {
  const t = useT();
  const tone = useThemeOnly().tonesRose;
  const tickets = failedKitchenTickets(usePrintJobs(), getPairing()?.tenantId);
  const [isOpen, setOpen] = useState(false);
  const [oldest] = tickets;
  // With the last ticket the sheet has nothing to show any more, and must not open by itself for the next.
  if (!oldest && isOpen) setOpen(false);
  if (!oldest) return null;

  return (
    <TicketsBanner
      tone={tone}
      icon={<I.AlertTri size={20} color={tone.fg} />}
      title={t('kitchenPrintFailed.bannerTpl', { n: tickets.length })}
      text={firstNames(tickets.map(ticketShortName))}
      lines={1}
      inset={inset}
      onOpen={() => setOpen(true)}
    >
      <FailedTicketSheet
        open={isOpen}
        ticket={oldest}
        count={tickets.length}
        onClose={() => setOpen(false)}
      />
    </TicketsBanner>
  );
}
