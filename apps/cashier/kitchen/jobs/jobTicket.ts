import { tableTitle } from '@meradin/domain/text/tableTitle';
import type { KitchenPrintJob } from '@meradin/wire/kitchen/kitchenPrints';
import type { AppLang } from '../../i18n/lang';
import { translate } from '../../i18n/translate';
import { ticketRoundOf } from '../reprintRound';
import { tableLabelFromBody } from '../tableLabel';
import type { KitchenRound } from '../ticket';

/** What a job of the server puts on paper; `copyKey` is the text above it. */
export const jobTicket = (job: KitchenPrintJob, lang: AppLang, copyKey?: string): KitchenRound => ({
  ...ticketRoundOf(
    {
      orderId: job.order_id,
      orderNumber: job.order_number,
      openedAt: job.created_at,
      fulfillmentType: job.fulfillment_type,
      customerName: job.customer_name,
      wantedAt: job.wanted_at,
      lines: job.lines,
    },
    {
      tableLabel: job.table_code
        ? tableTitle(job.table_code, 'MEJA')
        : tableLabelFromBody({ ...job.lines[0] }),
      ticketOrder: job.kitchen_ticket_order,
      lang,
      copyLabel: copyKey && translate(copyKey, lang),
    },
  ),
  moved: job.moved,
  cancel: job.cancelled && { ...job.cancelled, at: job.created_at },
});
