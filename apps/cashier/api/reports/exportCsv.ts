import { canSaveText, saveText } from '../../platform/media/saveText';
import { shareText } from '../../platform/media/shareText';

/** Longer texts make the share sheet of some devices fail without a word. */
export const CSV_NATIVE_MAX_BYTES = 204_800;

export class CsvTooLargeError extends Error {
  override name = 'CsvTooLargeError';
  readonly code = 'csv_too_large';
  constructor(readonly bytes: number) {
    super(`csv_too_large: ${bytes} bytes`);
  }
}

export const isCsvTooLarge = (error: unknown): boolean =>
  (error as Partial<CsvTooLargeError> | null)?.code === 'csv_too_large';

/** As a file where there are files, else as a text that people send on. */
export async function shareCsv(fileName: string, csv: string, title: string): Promise<void> {
  if (canSaveText()) return saveText(fileName, csv);
  const bytes = new TextEncoder().encode(csv).length;
  if (bytes > CSV_NATIVE_MAX_BYTES) throw new CsvTooLargeError(bytes);
  await shareText(csv, title);
}
