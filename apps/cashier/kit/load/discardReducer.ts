export type DiscardState = 'idle' | 'armed';
export type DiscardAction = 'arm' | 'cancel' | 'reset' | 'confirm';

/** A destructive action in two steps: `fire` only for a confirmation that was asked for. */
export const discardReducer = (
  state: DiscardState,
  action: DiscardAction,
): { next: DiscardState; fire: boolean } => ({
  next: action === 'arm' ? 'armed' : 'idle',
  fire: action === 'confirm' && state === 'armed',
});
