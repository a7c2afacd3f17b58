/** Android stops the whole program in the background or none of it: its own timers do. */
export const keepTimersSteady = () => {};
