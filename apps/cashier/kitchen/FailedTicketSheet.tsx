/*
 * Shows one failed ticket as it would look on paper and offers ways to settle it: a retry, another
 * printer if there is one, or dropping it. Each way first cancels the other copies of the ticket
 * in the print queue, so that the kitchen doesn't get it twice. The sheet never closes itself
 * after an action: the banner above it passes the next failed ticket, or takes the sheet away when
 * none is left. Therefore `ticket` can change while the sheet is open, and state must be tied to
 * its id.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { TwoTapButton } from '../kit/controls/TwoTapButton';
import { I } from '../kit/icons/I';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { SubText } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { mayBeOnPaper } from '../printer/mayBeOnPaper';
import { PaperSlip } from '../printer/PaperSlip';
import { dotsToCols, paperDotsFor } from '../printer/paperWidth';
import { jobErrorLine } from '../printer/printerErrors';
import type { PrintJob } from '../printer/printJob';
import { cancelJob, enqueuePrint, getPrintJobs, retryFailed } from '../printer/queue';
import { getPrinterForStation } from '../printer/registry';
import { alternativePrinter, copiesOf, failedOnPrinter, printFailedTicketOn } from './failedTickets';
import { ticketFor } from './routeKitchenTickets';

/**
 * Puts the change off to a later task, after the code that is running now has finished.
 */
const defer = (change: () => void) => void setTimeout(change);

interface FailedTicketSheetProps {
  open: boolean;
  /** The oldest of them. */
  ticket: PrintJob;
  /**
   * How many tickets have failed in all; from two on the subtitle says so.
   */
  count: number;
  onClose: () => void;
}

/** A ticket that the kitchen never got: read it aloud, print it elsewhere, or let it go. */
export function FailedTicketSheet({ open, ticket, count, onClose }: FailedTicketSheetProps) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  // The id of the ticket being printed elsewhere, not a mere flag: if another ticket takes its
  // place meanwhile, that one isn't shown as busy.
  const [printing, setPrinting] = useState<string>();
  const isBusy = printing === ticket.id;
  // Without another printer the footer has a single button, which tries the same one again.
  const other = alternativePrinter(ticket, getPrinterForStation);
  // Needed just for the width of the slip that is drawn, so that its lines break as on that
  // printer's paper.
  const own = failedOnPrinter(ticket, getPrinterForStation);

  // Cancels the copies that are in the queue at the moment of the press, except `besides`. Without
  // an argument none is spared, the ticket itself included.
  const removeCopies = (besides?: PrintJob) => {
    for (const copy of copiesOf(getPrintJobs(), ticket)) if (copy.id !== besides?.id) cancelJob(copy.id);
  };
  const printElsewhere = () => {
    if (!other || isBusy) return;
    setPrinting(ticket.id);
    // The ticket itself stays in the queue: should the other printer fail too, it must still be
    // there to be read aloud or tried again.
    removeCopies(ticket);
    const queue = { enqueue: enqueuePrint, cancelJob, defer, payloadFor: ticketFor };
    // The outcome comes through the callback. `other` is the printer of the press, so the notice
    // names the right one even if the sheet has moved on to another ticket.
    void printFailedTicketOn(ticket, other, queue, (isPrinted) => {
      setPrinting(undefined);
      const key = isPrinted ? 'kitchenPrintFailed.printedTpl' : 'kitchenPrintFailed.failedAgainTpl';
      toast.show(t(key, { printer: other.name }), { tone: isPrinted ? 'success' : 'danger' });
    });
  };
  const printAgain = () => {
    // The copies go first, so that one retry can't bring several slips.
    removeCopies(ticket);
    retryFailed(ticket.id);
  };
  const drop = () => {
    removeCopies();
    // Nobody has to wait for its paper any more.
    ticket.onDone?.();
  };

  // The key on TwoTapButton makes a new button for each ticket: a first tap on one ticket can't be
  // completed by a second tap on the next.
  return (
    <ModalSheet
      open={open}
      onClose={onClose}
      title={ticket.label}
      subtitle={count > 1 ? t('kitchenPrintFailed.bannerTpl', { n: count }) : undefined}
      icon={I.ChefHat}
      iconTone="rose"
      footer={
        <>
          {other && (
            <GhostButton onPress={printAgain} disabled={isBusy} style={styles.again}>
              {t('kitchenPrintFailed.again')}
            </GhostButton>
          )}
          <PrimaryCta
            label={
              other
                ? t('kitchenPrintFailed.elsewhereTpl', { printer: other.name })
                : t('kitchenPrintFailed.again')
            }
            icon={I.Print}
            busy={isBusy}
            onPress={other ? printElsewhere : printAgain}
            style={styles.elsewhere}
          />
        </>
      }
    >
      {ticket.lastError && (
        <SubText style={styles.reason}>
          {jobErrorLine(ticket.lastError, t)}
          {mayBeOnPaper(ticket.lastError) && ` ${t('kitchenPrint.overdueSheetHintMaybe')}`}
        </SubText>
      )}
      <View style={[styles.tray, { backgroundColor: theme.frameBg }]}>
        <PaperSlip bytes={ticket.payload} columns={dotsToCols(paperDotsFor(own?.id ?? ''))} />
      </View>
      <TwoTapButton
        key={ticket.id}
        danger
        label={t('kitchenPrintFailed.drop')}
        confirm={t('kitchenPrintFailed.dropSure')}
        onConfirmed={drop}
        disabled={isBusy}
      />
    </ModalSheet>
  );
}

/**
 * The main button takes the width that is left; the one for trying again keeps its own.
 */
const styles = StyleSheet.create({
  reason: { fontSize: 14, lineHeight: 20, marginBottom: 12 },
  tray: { alignItems: 'center', marginBottom: 12, paddingVertical: 16, borderRadius: 22 },
  again: { flexShrink: 0 },
  elsewhere: { flex: 1 },
});
