/*
 * Keeps unfinished print jobs in the device's storage as one JSON array, so that the next start
 * can take them up. A save compares the keys of the jobs to keep with those of the save before and
 * writes only on a difference. Reading turns the array back into pending jobs.
 */
import { deleteSync, getStringSync, setStringSync } from '../api/storage/fastStorage';
import { PRINT_QUEUE_KEY } from '../api/storage/keys';
import type { PrintJob } from './printJob';

type StoredJob = Pick<PrintJob, 'id' | 'kind' | 'label' | 'station' | 'createdAt'> &
  Partial<Pick<PrintJob, 'noPrinter' | 'tenantId' | 'outletId' | 'slip' | 'orderKey' | 'kitchenJobId'>> & {
    /**
     * JSON has no byte arrays, so the bytes are stored as plain numbers.
     */
    payload: number[];
  };

const isKept = (job: PrintJob) => job.status !== 'done' && !job.device && !job.volatile;

/** The text of each job, since pictures on a slip make it long and only few jobs change at a time. */
const texts = new Map<string, string>();
let saved = '';

function textOf(job: PrintJob): string {
  const key = keyOf(job);
  let text = texts.get(key);
  if (!text) {
    const {
      id,
      kind,
      label,
      payload,
      station,
      createdAt,
      noPrinter,
      tenantId,
      outletId,
      slip,
      orderKey,
      kitchenJobId,
    } = job;
    const stored: StoredJob = {
      id,
      kind,
      label,
      payload: [...payload],
      station,
      createdAt,
      ...(noPrinter && { noPrinter }),
      ...(tenantId && { tenantId }),
      ...(outletId && { outletId }),
      ...(slip && { slip }),
      ...(orderKey && { orderKey }),
      ...(kitchenJobId && { kitchenJobId }),
    };
    text = JSON.stringify(stored);
  }
  return text;
}

/**
 * `noPrinter` is part of the key, so job `a1` is written again when it goes from `a1:0` to `a1:1`.
 * A change in another field alone causes no write.
 */
const keyOf = (job: PrintJob) => `${job.id}:${job.noPrinter ? 1 : 0}`;

/** Writes only when other jobs are unfinished than before. */
export function saveJobs(jobs: readonly PrintJob[]): void {
  const kept = jobs.filter(isKept);
  const now = kept.map(keyOf).join();
  if (now === saved) return;
  saved = now;
  // Gathered before the map is cleared, since `textOf` takes known texts from it. Texts of jobs no
  // longer kept drop out here.
  const written = new Map(kept.map((job) => [keyOf(job), textOf(job)]));
  texts.clear();
  for (const [key, text] of written) texts.set(key, text);
  try {
    if (written.size === 0) deleteSync(PRINT_QUEUE_KEY);
    else setStringSync(PRINT_QUEUE_KEY, `[${[...written.values()].join()}]`);
  } catch (error) {
    console.warn('print queue: kept only until the next start', error);
  }
}

/** What the last run left, in its order. */
export function readStoredJobs(): PrintJob[] {
  try {
    const stored: StoredJob[] = JSON.parse(getStringSync(PRINT_QUEUE_KEY) ?? '[]');
    // Attempts and status aren't stored: each job starts over as pending, with no attempt counted.
    return stored.map((job) => ({
      ...job,
      payload: Uint8Array.from(job.payload),
      attempts: 0,
      status: 'pending',
    }));
  } catch (error) {
    console.warn('print queue: what the last run left is unreadable', error);
    return [];
  }
}
