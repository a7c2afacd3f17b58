import { createTurns } from '../createTurns';
import { connectTo, finished, result } from './indexedDb';

const SEAL_KEY = 'seal key';

interface Sealed {
  iv: Uint8Array<ArrayBuffer>;
  data: ArrayBuffer;
}

/** Browsers offer web crypto only on https and localhost. */
const canSeal = Boolean(globalThis.crypto?.subtle);

/** Sealing takes its time, and the value that was given last has to stay. */
const inTurn = createTurns();
const database = connectTo(() => indexedDB, 'meradin-secure', ['records']);
let sealKey: Promise<CryptoKey> | null = null;

const records = async (mode: IDBTransactionMode): Promise<IDBObjectStore> =>
  (await database.begin(mode)).objectStore('records');

const read = async (key: string): Promise<unknown> => result((await records('readonly')).get(key));

async function change(edit: (store: IDBObjectStore) => void): Promise<void> {
  const store = await records('readwrite');
  edit(store);
  await finished(store.transaction);
}

/** The key itself can't be read, not even by this program: the browser only lends it out for sealing. */
async function loadSealKey(): Promise<CryptoKey> {
  const made = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, [
    'encrypt',
    'decrypt',
  ]);
  const store = await records('readwrite');
  const present: CryptoKey | undefined = await result(store.get(SEAL_KEY));
  if (present) return present;
  store.put(made, SEAL_KEY);
  await finished(store.transaction);
  return made;
}

function heldSealKey(): Promise<CryptoKey> {
  sealKey ??= loadSealKey().catch((error) => {
    sealKey = null;
    throw error;
  });
  return sealKey;
}

export const secureStore = {
  /** False: what is stored here can be read by whoever has the device. Keep PINs and approvals out of it. */
  sealed: canSeal,

  async get(key: string): Promise<string | null> {
    const stored = await read(key);
    if (stored === undefined || typeof stored === 'string') return stored ?? null;
    const { iv, data } = stored as Sealed;
    const opened = await crypto.subtle.decrypt({ name: 'AES-GCM', iv }, await heldSealKey(), data);
    return new TextDecoder().decode(opened);
  },

  set: (key: string, value: string): Promise<void> =>
    inTurn(async () => {
      const stored = canSeal ? await seal(value) : value;
      await change((store) => store.put(stored, key));
    }),

  delete: (key: string): Promise<void> => inTurn(() => change((store) => store.delete(key))),
};

async function seal(value: string): Promise<Sealed> {
  const iv = crypto.getRandomValues(new Uint8Array(12));
  const text = new TextEncoder().encode(value);
  return { iv, data: await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, await heldSealKey(), text) };
}
