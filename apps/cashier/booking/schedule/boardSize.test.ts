/*
 * Checks that either everybody fits or the last column in sight is visibly cut.
 */
import { expect, test } from 'vitest';
import { columnWidth } from './boardSize';

test.each([1, 5, 6, 7, 9, 14])(
  'on a tablet one sees whether there are more than the first of %i people',
  (people) => {
    for (const room of [712, 640, 500]) {
      const inSight = room / columnWidth(room, people);
      // Seven people in 712 points: 4.5 columns are in sight, a remainder of 0.5.
      const isCut = inSight % 1 > 0.2 && inSight % 1 < 0.8;
      expect(inSight > people - 0.01 || isCut).toBe(true);
    }
  },
);
