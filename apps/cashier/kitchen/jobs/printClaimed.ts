import { stationKey } from '@meradin/domain/kitchen/station';
import type { KitchenPrintJob } from '@meradin/wire/kitchen/kitchenPrints';
import { apiErrorCode } from '../../api/http/errors';
import type { PrintReports } from '../../api/kitchen/kitchenPrints';
import { ensureLangLoaded } from '../../i18n/translate';
import { tickSetInterval } from '../../platform/tickSource';
import { mayBeOnPaper } from '../../printer/mayBeOnPaper';
import { kitchenPrintLang } from '../../printer/printLang';
import { abandonJob, cancelJob, getPrintJobs } from '../../printer/queue';
import { routeKitchenTickets } from '../routeKitchenTickets';
import { jobTicket } from './jobTicket';
import { notePrinted, printedLinesOf } from './printedLines';

const EXTEND_MS = 10_000;
/** Whoever has held a job for two minutes won't print it any more. */
const MOST_EXTENDS = 12;

/** Doubtful: some of it may be on paper, or comes out as soon as there is some. */
type PrintEnd = 'printed' | 'failed' | 'doubtful';

export interface ClaimedPrint {
  job: KitchenPrintJob;
  /** Whether all of it is on paper, or at least none of it waits here any more. */
  ended: Promise<PrintEnd>;
  /** The first station whose ticket didn't come out. None while all is well, or when the job was given back. */
  failedStation: () => string | undefined;
  /** Hands back what isn't on paper. What the printer is writing goes on. */
  giveBack: () => void;
}

interface Options {
  reports: PrintReports;
  /** The text above a ticket that comes out where the kitchen doesn't expect it. */
  copyKey?: string;
}

/** Prints a job that this device has claimed of the server, and tells what became of it. */
export function printClaimed(job: KitchenPrintJob, { reports, copyKey }: Options): ClaimedPrint {
  const { id } = job;
  const known = printedLinesOf(id);
  const lines = job.lines.filter(({ item_id }) => !known.includes(item_id));
  let isOver = false;
  let extended = 0;
  let failedStation: string | undefined;
  let end: (how: PrintEnd) => void = () => {};
  const ended = new Promise<PrintEnd>((resolve) => {
    end = resolve;
  });

  const lease = tickSetInterval(() => {
    extended += 1;
    if (extended > MOST_EXTENDS) return giveUp();
    // Somebody else prints it by now: its paper can't be held back any more, and theirs says that it may be the second.
    reports.extend([id]).catch((error) => apiErrorCode(error) === 'not_claimer' && lease.end());
  }, EXTEND_MS);

  function over(how: 'printed' | 'failed', isDoubtful: boolean) {
    if (isOver) return;
    isOver = true;
    lease.end();
    const isCutOff = how === 'failed' && !withdraw(id);
    const mayBeThere = isDoubtful || isCutOff;
    const printed = printedLinesOf(id);
    const report = {
      ...(printed.length > 0 && { printed_lines: { [id]: [...printed] } }),
      ...(mayBeThere && { maybe_printed: [id] }),
    };
    // Without an answer it is offered again, and this device knows what it has printed of it.
    reports
      .release([id], report)
      .catch(() => undefined)
      .finally(() => end(mayBeThere ? 'doubtful' : how));
  }

  function giveUp() {
    const printed = printedLinesOf(id);
    failedStation ??= lines.find(({ item_id }) => !printed.includes(item_id))?.kitchen_station ?? '';
    over('failed', false);
  }

  async function print() {
    const lang = await kitchenPrintLang().catch(() => 'ID' as const);
    await ensureLangLoaded(lang).catch(() => undefined);
    if (isOver) return;
    const label = job.maybe_printed ? 'kitchenPrint.again' : copyKey;
    const idsAt = (station: string) =>
      lines
        .filter(({ kitchen_station }) => stationKey(kitchen_station) === stationKey(station))
        .map(({ item_id }) => item_id);
    routeKitchenTickets(jobTicket({ ...job, lines }, lang, label), {
      // The server keeps it over a restart.
      job: { kitchenJobId: id, volatile: true },
      onSlipSettled: (station, isPrinted) => {
        notePrinted(id, idsAt(station), isPrinted);
        // What is taken out of the queue afterwards hasn't failed.
        if (!isPrinted && !isOver) failedStation ??= station;
      },
      onRoundDone: () => over('printed', false),
      onRoundFailed: (reason) => over('failed', mayBeOnPaper(reason)),
    });
  }

  if (lines.length === 0) over('printed', false);
  else {
    print().catch((error) => {
      console.warn('kitchen: a ticket could not be laid out', error);
      giveUp();
    });
  }
  return {
    job,
    ended,
    failedStation: () => failedStation,
    giveBack() {
      if (!getPrintJobs().some((each) => each.kitchenJobId === id && each.status === 'sending')) {
        over('failed', false);
      }
    },
  };
}

/** Takes its tickets out of the queue: whoever gets the job next prints them. False when one is being written. */
function withdraw(jobId: string): boolean {
  const tickets = getPrintJobs().filter(
    ({ kitchenJobId, status }) => kitchenJobId === jobId && status !== 'done',
  );
  const held = tickets.filter(({ id }) => !cancelJob(id));
  for (const { id } of held) abandonJob(id);
  return held.length === 0;
}
