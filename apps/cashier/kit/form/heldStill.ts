/** For a form that was sent and not answered: only the very same can be sent again. */
export const heldStill = { pointerEvents: 'none', opacity: 0.6 } as const;
