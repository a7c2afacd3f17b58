/*
 * Keeps files as records of one IndexedDB object store under their whole paths, so a folder is no
 * more than a common beginning of keys. Lookups of content go through `read` and edits through
 * `change`, which resolves only when its transaction has completed.
 */
import { connectTo, finished, result } from './indexedDb';

const database = connectTo(() => indexedDB, 'meradin-files', ['files']);

const stored = async (mode: IDBTransactionMode): Promise<IDBObjectStore> =>
  (await database.begin(mode)).objectStore('files');

async function change(edit: (store: IDBObjectStore) => void): Promise<void> {
  const store = await stored('readwrite');
  // `edit` has to make its requests at once, since a transaction without pending requests commits
  // by itself.
  edit(store);
  await finished(store.transaction);
}

const read = async (path: string): Promise<string | Blob | undefined> =>
  result((await stored('readonly')).get(path));

/** The names of the files in a folder begin after its path. */
const inside = (folder: string) => IDBKeyRange.bound(folder, `${folder}\uffff`);

/** The same files in IndexedDB: texts as they are, pictures as blobs. */
export const files = {
  documentDirectory: globalThis.indexedDB ? 'files/' : null,

  async readText(path: string): Promise<string | null> {
    const content = await read(path);
    return content instanceof Blob ? content.text() : (content ?? null);
  },

  writeText: (path: string, text: string): Promise<void> => change((store) => store.put(text, path)),

  exists: async (path: string): Promise<boolean> => (await read(path)) !== undefined,

  remove: (path: string): Promise<void> => change((store) => store.delete(path)),

  async list(folder: string): Promise<string[]> {
    const paths = await result((await stored('readonly')).getAllKeys(inside(folder)));
    // For the folder 'files/a/', the key 'files/a/b.jpg' gives 'b.jpg', while 'files/a/old/c.jpg'
    // leaves 'old/c.jpg' and is dropped as part of a deeper folder.
    return paths.map((path) => String(path).slice(folder.length)).filter((name) => !name.includes('/'));
  },

  async keepCopy(from: string, path: string): Promise<void> {
    // A path that is already stored is copied, and anything else is fetched. Both end before
    // `change` begins, because a write transaction would not outlast the wait.
    const content = (await read(from)) ?? (await (await fetch(from)).blob());
    await change((store) => store.put(content, path));
  },

  /** Good until the page ends; whoever shows many gives them back with `URL.revokeObjectURL`. */
  displayUri: async (path: string): Promise<string> => URL.createObjectURL(await files.toUpload(path)),

  async toUpload(path: string): Promise<Blob> {
    const content = await read(path);
    // An empty text is still a file; only undefined means that there is none.
    if (content === undefined) throw new Error(`files: there is no ${path}`);
    return new Blob([content], content instanceof Blob ? { type: content.type } : undefined);
  },
};
