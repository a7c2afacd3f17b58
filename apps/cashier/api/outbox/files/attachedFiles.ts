import { secureUuidV4 } from '../../../platform/random';
import { files } from '../../../platform/storage/files';
import type { UploadPart } from '../../http/appendUpload';
import { listsSaved } from '../../storage/fastStorage';
import type { EntryOf, OutboxEntry } from '../queue/entry';

/** A picture as its entry names it. */
export interface KeptFile {
  fileUri: string;
  mimeType: string;
}

type WithFile = EntryOf<'receiptPhoto' | 'attendancePunch'>;

/** Pictures that belong to the outbox for as long as one of its entries names them. */
function createKeptFiles(kind: WithFile['kind'], folder: string) {
  const directory = `${files.documentDirectory}${folder}`;
  /** Kept in this run, but perhaps not yet named by an entry. */
  const fresh = new Set<string>();
  return {
    /** Copies what the camera or the picker gave, since the system clears that away when it likes. */
    async keep(picture: { uri: string; mimeType: string }): Promise<KeptFile> {
      if (!files.documentDirectory) throw new Error('outbox: this device keeps no files');
      const fileUri = directory + secureUuidV4() + (picture.mimeType === 'image/png' ? '.png' : '.jpg');
      fresh.add(fileUri);
      await files.keepCopy(picture.uri, fileUri);
      return { fileUri, mimeType: picture.mimeType };
    },

    /** Fails when the picture is gone. */
    async part({ fileUri, mimeType }: KeptFile): Promise<UploadPart> {
      if (!(await files.exists(fileUri))) throw new Error(`outbox: the picture ${fileUri} is gone`);
      const file = await files.toUpload(fileUri);
      const fileName = fileUri.slice(fileUri.lastIndexOf('/') + 1);
      return { uri: fileUri, mimeType, fileName, ...(file && { file }) };
    },

    displayUri: ({ fileUri }: Pick<KeptFile, 'fileUri'>) => files.displayUri(fileUri),
    remove: (fileUri: string) => files.remove(fileUri),

    /** Removes what a crash left without an entry. `live` comes from `loadLists`, which never takes closed for empty. */
    async sweep(live: readonly OutboxEntry[]): Promise<void> {
      const named = new Set(live.filter((entry) => entry.kind === kind).map(fileOf));
      for (const name of await files.list(directory)) {
        const fileUri = directory + name;
        if (!named.has(fileUri) && !fresh.has(fileUri)) await files.remove(fileUri);
      }
    },
  };
}

export const ATTENDANCE_PHOTO_FOLDER = 'attendance-photos/';
export const receiptPhotoFiles = createKeptFiles('receiptPhoto', 'receipt-photos/');
export const attendanceFiles = createKeptFiles('attendancePunch', ATTENDANCE_PHOTO_FOLDER);

const hasFile = (entry: OutboxEntry): entry is WithFile =>
  entry.kind === 'receiptPhoto' || entry.kind === 'attendancePunch';
const fileOf = (entry: OutboxEntry) => (hasFile(entry) ? entry.fileUri : undefined);

function filesOf(entries: readonly OutboxEntry[]): Set<string> {
  const found = new Set<string>();
  for (const entry of entries) {
    const file = fileOf(entry);
    if (file) found.add(file);
  }
  return found;
}

/** Once the change is saved: until then a restart may bring the entry back, and with it the need for its picture. */
export async function removeGoneFiles(
  before: readonly OutboxEntry[],
  after: readonly OutboxEntry[],
): Promise<void> {
  const gone = filesOf(before);
  if (gone.size === 0) return;
  for (const file of filesOf(after)) gone.delete(file);
  if (gone.size === 0 || !(await listsSaved())) return;
  // A file that stays is swept away at the next start.
  await Promise.allSettled([...gone].map(files.remove));
}
