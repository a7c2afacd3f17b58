/*
 * Turns stored catalogue changes into the HTTP requests that carry them to the server.
 * `CatalogWrites` fixes what an entry of each kind holds, and `catalogWrites` builds path, body
 * and, where one is named, the method from such an entry. Creates and patches put the
 * `clientEventId` of the entry into the body as `client_event_id`, while deletes of periods, slots
 * and options send the path alone. Slot and option kinds that refer to an existing parent also
 * name its id through `needs`.
 */
import type {
  ChangeBundleSlot,
  ChangeBundleSlotOption,
  NewBundleSlot,
  NewBundleSlotOption,
} from '@meradin/wire/catalog/bundleSlots';
import type {
  MarkTempOut,
  NewAvailabilityPeriod,
  SetAvailabilitySchedule,
} from '@meradin/wire/catalog/itemAvailability';
import { byWhom, type WriteKinds } from '../outbox/queue/kind';

export interface CatalogWrites {
  itemTempOut: {
    itemId: string;
    /** Entries of earlier versions hold for the whole business. */
    outletId?: string;
    /**
     * One kind covers both directions: `mark` sends a body, while `clear` becomes a DELETE that
     * uses neither `reason` nor `until`.
     */
    action: 'mark' | 'clear';
    reason?: string;
    until?: string;
  };
  setAvailabilitySchedule: { itemId: string; schedule: SetAvailabilitySchedule['schedule'] };
  /**
   * Stored without an event id, which `named` adds when the request is built.
   */
  createAvailabilityPeriod: { itemId: string; body: { label: string; starts_at: string; ends_at: string } };
  deleteAvailabilityPeriod: { periodId: string };
  /**
   * `localSlotId` stays in the entry: neither the path nor the body of the request contains it.
   * The same holds for `localOptionId` below.
   */
  createBundleSlot: { itemId: string; localSlotId: string; body: NewBundleSlot };
  patchBundleSlot: { slotId: string; body: ChangeBundleSlot };
  deleteBundleSlot: { slotId: string };
  createBundleSlotOption: { slotId: string; localOptionId: string; body: NewBundleSlotOption };
  patchBundleSlotOption: { optionId: string; body: ChangeBundleSlotOption };
  deleteBundleSlotOption: { optionId: string };
}

/**
 * Ids are escaped, so that one with a slash or a question mark can't change the route: `a/b`
 * becomes `a%2Fb`.
 */
const itemPath = (id: string, what: string) => `/v1/items/${encodeURIComponent(id)}/${what}`;
const slotPath = (id: string) => `/v1/bundle-slots/${encodeURIComponent(id)}`;
const optionPath = (id: string) => `/v1/bundle-slot-options/${encodeURIComponent(id)}`;

/** The body that stands in an entry, with the event that it is. */
const named = <Body extends object>({ body, clientEventId }: { body: Body; clientEventId: string }) => ({
  ...body,
  client_event_id: clientEventId,
});

/**
 * Creating an option uses this too, since its path lies under the slot.
 */
const needsSlot = ({ slotId }: { slotId: string }) => ({ 'parent slot': slotId });
const needsOption = ({ optionId }: { optionId: string }) => ({ 'parent option': optionId });

export const catalogWrites: WriteKinds<CatalogWrites> = {
  itemTempOut: {
    about: 'itemId',
    knownIsDone: true,
    request: ({ itemId, outletId, action, reason, until, clientEventId }) => {
      const path = itemPath(itemId, 'temp-out');
      if (action === 'mark') {
        // A reason of blanks only becomes undefined instead of an empty string.
        const body = {
          reason: reason?.trim() || undefined,
          until,
          outlet_id: outletId,
          client_event_id: clientEventId,
        } satisfies MarkTempOut;
        return { path, body };
      }
      // The event id comes first in the query, so the outlet can follow with `&`. For event `e1`
      // and outlet `o 1` the query is `?client_event_id=e1&outlet_id=o%201`; without an outlet it
      // ends after `e1`.
      const place = outletId ? `&outlet_id=${encodeURIComponent(outletId)}` : '';
      const query = `?client_event_id=${encodeURIComponent(clientEventId)}${place}`;
      return { method: 'DELETE', path: path + query };
    },
  },
  setAvailabilitySchedule: {
    about: 'itemId',
    knownIsDone: true,
    // The schedule lies directly on the entry and not under `body`, so `named` can't build this
    // one.
    request: (entry) => ({
      method: 'PATCH',
      path: itemPath(entry.itemId, 'availability-schedule'),
      body: {
        schedule: entry.schedule,
        client_event_id: entry.clientEventId,
      } satisfies SetAvailabilitySchedule,
      late: byWhom(entry),
    }),
  },
  createAvailabilityPeriod: {
    about: 'itemId',
    body: true,
    knownIsDone: true,
    // `named` sets the event id after spreading the body, so the id of the entry wins over a field
    // of that name in the body.
    request: (entry) => ({
      path: itemPath(entry.itemId, 'availability-periods'),
      body: named(entry) satisfies NewAvailabilityPeriod,
      late: byWhom(entry),
    }),
  },
  deleteAvailabilityPeriod: {
    about: 'periodId',
    knownIsDone: true,
    request: ({ periodId }) => ({
      method: 'DELETE',
      path: `/v1/availability-periods/${encodeURIComponent(periodId)}`,
    }),
  },
  createBundleSlot: {
    about: 'itemId',
    body: true,
    knownIsDone: true,
    request: (entry) => ({
      path: itemPath(entry.itemId, 'bundle-slots'),
      body: named(entry),
      late: byWhom(entry),
    }),
  },
  patchBundleSlot: {
    about: 'slotId',
    body: true,
    knownIsDone: true,
    needs: needsSlot,
    request: (entry) => ({
      method: 'PATCH',
      path: slotPath(entry.slotId),
      body: named(entry),
      late: byWhom(entry),
    }),
  },
  deleteBundleSlot: {
    about: 'slotId',
    knownIsDone: true,
    needs: needsSlot,
    request: ({ slotId }) => ({ method: 'DELETE', path: slotPath(slotId) }),
  },
  createBundleSlotOption: {
    about: 'slotId',
    body: true,
    knownIsDone: true,
    needs: needsSlot,
    // For slot `s1` the path is `/v1/bundle-slots/s1/options`. The entry is about the slot, as the
    // option has only its local id here.
    request: (entry) => ({
      path: `${slotPath(entry.slotId)}/options`,
      body: named(entry),
      late: byWhom(entry),
    }),
  },
  patchBundleSlotOption: {
    about: 'optionId',
    body: true,
    knownIsDone: true,
    needs: needsOption,
    request: (entry) => ({
      method: 'PATCH',
      path: optionPath(entry.optionId),
      body: named(entry),
      late: byWhom(entry),
    }),
  },
  deleteBundleSlotOption: {
    about: 'optionId',
    knownIsDone: true,
    needs: needsOption,
    request: ({ optionId }) => ({ method: 'DELETE', path: optionPath(optionId) }),
  },
};
