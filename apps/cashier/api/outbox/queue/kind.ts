import type { WriteMethod } from '../../http/request';

export interface BillName {
  /** Empty until the server has numbered it. */
  number: string;
  tableCode?: string;
  tableId?: string;
}

/** What every write that can wait has. */
export interface EntryCommon {
  /** Made on the device before anything is sent; the server ignores an id it has seen. */
  clientEventId: string;
  /** ISO 8601 UTC. */
  enqueuedAt: string;
  /** The business that owns the write; stamped at admission when the writer gave none. */
  tenantId?: string;
  /** Admission number: the order in which the queue is sent. */
  queueSeq?: number;
  lastError?: string;
  /** Only on quarantined entries. */
  parkedAt?: string;
  clientCreatedAt?: string;
  /** The device had woken up in 2020: `clientCreatedAt` is what the till went by, but nobody knew the time. */
  timeLost?: boolean;
  /** When this till had last heard from the server: by the settings of then it decided. */
  heardAt?: string;
  /**
   * The PIN bearer of whoever wrote it, sealed. It proves that to the server, also once it has expired. Whoever came in
   * without the server has only their id.
   */
  authorToken?: string;
  /** Authorised on the device, without the server. */
  authoredOffline?: boolean;
  /** Until then a person may take it back: milliseconds of the device's clock. */
  notBefore?: number;
  /** The receipt number that the customer holds. */
  notaNumber?: string;
  /** The kitchen has to read of it, and this till had no printer for that: another one tells it. */
  needsPrinter?: boolean;
  /** The bill that it changes, as the till knew it then: by the time of a refusal the bill may be gone. */
  billName?: BillName;
}

/** Of a write with a picture, which waits longer after each try. */
export interface UploadBackoff {
  attempts?: number;
  nextAttemptAt?: string;
}

export type Written<Kind, Fields> = EntryCommon & { kind: Kind } & Fields;

/** How a write travels, now or out of the queue. */
export interface WriteRequest {
  /** POST when missing. */
  method?: WriteMethod;
  path: string;
  body?: object;
  /** What the queue says beside it: others have gone on since. */
  late?: object;
  headers?: Record<string, string>;
  /** For what the server needs longer for than for others. */
  timeoutMs?: number;
}

export interface KindRules<Field extends string = string> {
  /** Moves money: watched for being stuck, and a shift isn't closed before it was sent. */
  money?: true;
  /** A promise to a customer, or cash that was counted: waits in the quarantine until a person decides. */
  kept?: true;
  /** The till writes it by itself beside what a person does: nobody counts it or waits for it. */
  silent?: true;
  /** Which field names the record that it changes. A later write about the same one never overtakes it. */
  about?: Field;
  /** The server says with a conflict that it has it. */
  knownIsDone?: true;
}

/** All that the till has to know of a subject's writes. `Fields` is what is stored of each. */
export type WriteKinds<Fields> = {
  readonly [Kind in keyof Fields]: KindRules<keyof Fields[Kind] & string> & {
    /** Null for what has an uploader of its own. */
    request: ((entry: Written<Kind, Fields[Kind]>) => WriteRequest) | null;
    /** The records that it can't go without, by what they are to it: it is refused when the server never got one. */
    needs?: (entry: Written<Kind, Fields[Kind]>) => Record<string, string | null | undefined>;
  } & (Fields[Kind] extends { body: object }
      ? /** Its request's body stands in the entry: without that, nothing can be made of it. */ { body: true }
      : { body?: never });
};

/** Whether the device alone knew who wrote it. */
export const byWhom = ({ authoredOffline }: Pick<EntryCommon, 'authoredOffline'>) => ({
  actor_authenticated_offline: authoredOffline === true,
});
