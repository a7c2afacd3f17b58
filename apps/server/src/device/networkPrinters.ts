import { randomUUID } from 'node:crypto';
import {
  NetworkPrinterQuery,
  NetworkPrinterWay,
  NetworkSlipFields,
  NetworkSlipOutcome,
} from '@meradin/wire/device/networkPrinters';
import Type from 'typebox';
import { Upload } from '../core/answer/upload.ts';
import { inTime } from '../core/inTime.ts';
import type { PrinterNetworks } from '../core/printerNetworks.ts';
import { type Resource, resource } from '../core/resource.ts';
import { findSlip, printSlip } from './printerLine.ts';

const RUN = randomUUID();
/** Sooner than a till takes the connection for lost. */
const ANSWER_MS = 6000;
/** So long after its till has asked for the way, a slip may wait. A drawer must not open later. */
const TURN_MS = 15_000;

const who = { everybody: 'Each till prints.', devices: ['kds' as const] };

/** Slips for the printers of the shop's network, which a browser can't reach. */
export const networkPrinterRoutes = (networks: PrinterNetworks): Resource =>
  resource('network_printers', (route) => {
    route.get(
      '/v1/network-printers',
      { who, query: NetworkPrinterQuery, answer: NetworkPrinterWay },
      (call) => ({ is_open: networks.mayPrint(call, call.query.address), run: RUN, asked_at: call.now }),
    );

    route.post(
      '/v1/network-printers/slips',
      {
        who,
        body: Type.Object({ ...NetworkSlipFields.properties, slip: Upload }),
        answer: NetworkSlipOutcome,
        async prepare(call): Promise<NetworkSlipOutcome> {
          const { id, address, run, asked_at, slip } = call.body;
          if (!networks.mayPrint(call, address)) return { outcome: 'untaken' };
          // The server has started anew since, and may have printed it before.
          if (run !== RUN) return { outcome: 'partial' };
          const patienceMs = Math.min(TURN_MS, TURN_MS + Date.parse(asked_at) - Date.parse(call.now));
          const outcome = findSlip(address, id) ?? printSlip(address, id, slip.bytes, patienceMs);
          return inTime(outcome, ANSWER_MS, () => ({ outcome: 'waiting' }));
        },
      },
      ({ ready }) => ready,
    );
  });
