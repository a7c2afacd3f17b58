import type { Team, TeamStaff } from '@meradin/wire/team/team';
import { teamFromWire } from './teamView';

const owner: Team['members'][number] = {
  user_id: 'hendra',
  membership_id: 'hendra',
  display_name: 'Hendra',
  role: 'owner',
  is_self: true,
  has_till_pin: true,
};

/** The team as its owner sees it. */
export const aTeam = (team: Partial<Omit<Team, 'viewer'>> & { viewer?: Partial<Team['viewer']> } = {}) =>
  teamFromWire({
    business_id: 'kopi',
    members: [owner],
    invitations: [],
    staff: [],
    ...team,
    viewer: {
      user_id: 'hendra',
      business_role: 'owner',
      can_invite_owner: true,
      can_invite_admin: true,
      can_change_member_roles: true,
      can_remove_members: true,
      ...team.viewer,
    },
  });

export const anEmployee = (about: Partial<TeamStaff> & { id: string }): TeamStaff => ({
  display_name: about.id,
  role: 'cashier',
  outlet_ids: [],
  can_sign_in: false,
  ...about,
});
