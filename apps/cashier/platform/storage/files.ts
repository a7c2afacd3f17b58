// This interface works beside the script thread and replaces a file in one step; the newer one does neither.
import {
  copyAsync,
  deleteAsync,
  documentDirectory,
  getInfoAsync,
  makeDirectoryAsync,
  moveAsync,
  readAsStringAsync,
  readDirectoryAsync,
  writeAsStringAsync,
} from 'expo-file-system/legacy';

/** Files that stay until they are deleted. A path is `documentDirectory`, perhaps a folder with its slash, and a name. */
export const files = {
  /** Ends with a slash; null where the platform keeps no files. */
  documentDirectory,

  /** Null when there is no such file. */
  async readText(path: string): Promise<string | null> {
    return (await files.exists(path)) ? readAsStringAsync(path) : null;
  },

  /** A reader finds the old text or the new one, never half of it. One write for a path at a time. */
  async writeText(path: string, text: string): Promise<void> {
    await writeAsStringAsync(`${path}.new`, text);
    await moveAsync({ from: `${path}.new`, to: path });
  },

  exists: async (path: string): Promise<boolean> => (await getInfoAsync(path)).exists,

  /** A missing file is no error. */
  remove: (path: string): Promise<void> => deleteAsync(path, { idempotent: true }),

  /** The names in a folder; none when it doesn't exist. */
  async list(folder: string): Promise<string[]> {
    return (await files.exists(folder)) ? readDirectoryAsync(folder) : [];
  },

  /** Keeps a copy of a picture that the camera or the picker gave; makes the folder when it is missing. */
  async keepCopy(from: string, path: string): Promise<void> {
    await makeDirectoryAsync(path.slice(0, path.lastIndexOf('/')), { intermediates: true });
    await copyAsync({ from, to: path });
  },

  /** An address that an image element can show. */
  displayUri: async (path: string): Promise<string> => path,

  /** What a browser appends to a form; null on a phone, whose forms take the path. */
  toUpload: async (_path: string): Promise<Blob | null> => null,
};
