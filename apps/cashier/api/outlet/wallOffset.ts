import { getTillOutlet } from './useTillOutlet';

let ofDisplay: number | undefined;

/** For a kitchen's display, which serves an outlet without knowing more of it. */
export const setDisplayOffset = (minutes: number | undefined): void => {
  ofDisplay = minutes;
};

/** How far the clocks on the walls around this device are ahead of UTC; undefined until it serves an outlet. */
export const wallOffsetMin = (): number | undefined => getTillOutlet()?.utc_offset_min ?? ofDisplay;
