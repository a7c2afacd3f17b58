/** Of several tenders some are taken: only the same ones may be tried again. */
export class SplitPartsRecordedError extends Error {
  override name = 'SplitPartsRecordedError';

  constructor(
    readonly recorded: number,
    cause: unknown,
  ) {
    super(cause instanceof Error ? cause.message : String(cause), { cause });
  }
}
