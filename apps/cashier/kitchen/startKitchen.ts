import { slots } from '../api/outbox/slots';
import { subscribeOutletsCache } from '../api/outlet/outlets';
import { preload } from '../api/preload';
import { canPrintKitchenTickets } from '../printer/kitchenConnected';
import { type CancelSlip, printKitchenCancel } from './cancelSlip';
import { followRenamedStations } from './followStations';
import { printKitchenMove } from './moveSlip';
import { printKitchenRound } from './printKitchenRound';
import { onKitchenRoundAck, printOwedRound } from './printOwedRound';
import { printPaidRound } from './printPaidRound';
import {
  deletePrintStates,
  getPrintState,
  listPrintStates,
  roundPrinting,
  setPrintState,
  takeUpPrinting,
} from './printStates';
import { tableLabelFromBody } from './tableLabel';

/** Once, when the program starts: the outbox knows of rounds, and here they are printed. */
export function startKitchen(): void {
  preload.settings.push(takeUpPrinting);
  subscribeOutletsCache(followRenamedStations);
  Object.assign(slots, {
    printRound: (round) => printKitchenRound(round),
    printOwedRound,
    onKitchenRoundAck,
    printKitchenCancel: (slip) => void printKitchenCancel(slip as CancelSlip),
    printPaidRound: (clientEventId, bill) => void printPaidRound(clientEventId, bill),
    printKitchenMove: (bill, to) => void printKitchenMove(bill, to),
    setPrintState,
    getPrintState,
    listPrintStates,
    deletePrintStates,
    canPrintRounds: async () => canPrintKitchenTickets(),
    roundPrinting,
    needsPrinter: () => (canPrintKitchenTickets() ? {} : { needsPrinter: true }),
    tableLabelFromBody,
  } satisfies Partial<typeof slots>);
}
