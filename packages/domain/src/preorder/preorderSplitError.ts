export type PreorderSplitCode = 'tender_short' | 'split_negative' | 'split_empty';

/** Money that can't be shared out over preorders; callers go by the code. */
export class PreorderSplitError extends Error {
  override name = 'PreorderSplitError';

  constructor(readonly code: PreorderSplitCode) {
    super(code);
  }
}
