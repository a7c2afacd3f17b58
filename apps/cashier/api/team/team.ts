import type { Team } from '@meradin/wire/team/team';
import { createFileCache } from '../cache/fileCache';
import { apiFetch } from '../http/client';

const cache = createFileCache<Team>({
  name: 'team-cache',
  field: 'team',
  isPayload: (value): value is Team => Array.isArray((value as Partial<Team> | null)?.staff),
  maxAgeMs: 86_400_000,
});

export const getCachedTeam = cache.peek;
export const teamSavedAt = cache.savedAt;
export const hydrateTeamCache = cache.load;
export const cacheTeam = cache.save;
export const clearTeamCache = cache.clear;

/** Always asks the server: whoever changed the team wants to see it. */
export async function fetchTeam(): Promise<Team> {
  const team = await apiFetch<Team>('/v1/team?include_archived=true', { revalidateBootReuse: true });
  void cacheTeam(team);
  return team;
}

/** What the record says about its reader's rights is lent to nobody else. */
export function getCachedTeamFor(viewerUserId?: string): Team | undefined {
  const team = getCachedTeam();
  if (!team) return undefined;
  if (viewerUserId) return team.viewer.user_id === viewerUserId ? team : undefined;
  const none = {
    business_role: '',
    can_invite_owner: false,
    can_invite_admin: false,
    can_change_member_roles: false,
    can_remove_members: false,
  };
  return { ...team, viewer: { ...team.viewer, ...none } };
}
