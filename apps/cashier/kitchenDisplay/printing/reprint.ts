/*
 * Passes one round of the board on to be printed again, with all its lines and a copy label in the
 * given language.
 */
import { tableTitle } from '@meradin/domain/text/tableTitle';
import type { AppLang } from '../../i18n/lang';
import { translate } from '../../i18n/translate';
import { reprintRound } from '../../kitchen/reprintRound';
import { tableLabelFromBody } from '../../kitchen/tableLabel';
import type { KitchenTicketOrder } from '../../kitchen/ticket';
import type { BoardRound } from '../board/rounds';

/** For a ticket that got lost or wet. */
export function reprint(round: BoardRound, lang: AppLang, ticketOrder?: KitchenTicketOrder): void {
  // Without a table code the label is sought in the first line. Spreading a missing first line
  // gives an empty object, so a round without lines doesn't throw here.
  const { orderId, orderNumber, openedAt, tableCode, fulfillment, customerName, allLines: lines } = round;
  reprintRound(
    { orderId, orderNumber, openedAt, fulfillmentType: fulfillment, customerName, lines },
    {
      tableLabel: tableCode ? tableTitle(tableCode, 'MEJA') : tableLabelFromBody({ ...lines[0] }),
      copyLabel: translate('kitchen.copy', lang),
      ticketOrder,
      lang,
    },
  );
}
