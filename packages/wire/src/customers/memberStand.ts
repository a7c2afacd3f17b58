import type { MemberStand } from './points.ts';

/** All that an answer or a receipt tells its member. */
export const memberStand = (
  told: MemberStand,
): { [Field in keyof Required<MemberStand>]: MemberStand[Field] } => ({
  stored_value: told.stored_value,
  top_up: told.top_up,
  points: told.points,
});
