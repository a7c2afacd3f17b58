import type { Aside } from './aside/aside.ts';
import type { EventBus } from './events.ts';
import type { FaceFinder } from './faceFinder.ts';
import type { Gateway } from './gateway.ts';
import type { Hasher } from './hashing.ts';
import type { Keys } from './keys.ts';
import type { Sender, SenderOf } from './sender.ts';
import type { Settings } from './settings.ts';
import type { Db, Store } from './store/store.ts';

/** What one running server consists of, beside its routes. */
export interface Services {
  store: Store;
  keys: Keys;
  hasher: Hasher;
  events: EventBus;
  sender: Sender;
  senderOf: SenderOf;
  /** Who takes payments by QRIS for a business. Nobody does for one that isn't connected. */
  gatewayOf(db: Db): Gateway | undefined;
  faces: FaceFinder;
  settings: Settings;
  /** Without it, such as where the data lies in memory, long reads run in their place. */
  aside?: Aside;
  /** Compare answers with their schemas: tests find the faults, nobody else pays for it. */
  checkAnswers: boolean;
  /** Refuse fields that no schema knows, instead of dropping them: a new till has to get on with an old server, but
   * whoever writes both should hear of a misspelt name. */
  refuseUnknown: boolean;
  reportFault(error: unknown, about: string): void;
}
