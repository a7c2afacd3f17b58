import type {
  MemberAttentionItem,
  MembershipAnswer,
  MembershipRow,
} from '@meradin/wire/membership/memberships';
import { apiFetch, apiSend } from '../http/client';

/** `approval` is the token of a manager, for whoever may not do it alone. */
type Write<Body> = (
  membershipId: string,
  body: Body & { client_event_id: string },
  approval?: string,
) => Promise<MembershipRow>;

const send = async (path: string, body: object, approval?: string): Promise<MembershipRow> =>
  (await apiSend<MembershipAnswer>('POST', `/v1/memberships/${path}`, body, { approval })).membership;

const write =
  <Body>(action: string): Write<Body> =>
  (membershipId, body, approval) =>
    send(`${encodeURIComponent(membershipId)}/${action}`, body, approval);

export const freezeMembership = write<{ from: string; until: string }>('freeze');
export const unfreezeMembership = write<{ from: string }>('unfreeze');
export const changeMembership = write<{ ends_on: string; reason: string }>('change');
/** What is paid already begins now. */
export const beginMembership = write<{ outlet_id: string }>('begin');
/** One that was brought along from before this till by mistake. */
export const removeMembership = write<object>('remove');
export const ownMembership = write<{ customer_id: string }>('owner');

export interface OpeningMembership {
  client_event_id: string;
  outlet_id: string;
  customer_id: string;
  item_id: string;
  starts_on: string;
  ends_on: string;
  member_no?: string;
}
/** One that somebody had before this till. */
export const recordOpeningMembership = (body: OpeningMembership, approval?: string) =>
  send('opening', body, approval);

const attention = '/v1/memberships/attention';
export const fetchMemberAttention = async (outletId: string): Promise<MemberAttentionItem[]> =>
  (await apiFetch<{ items: MemberAttentionItem[] }>(`${attention}?outlet_id=${encodeURIComponent(outletId)}`))
    .items;
export const reviewMemberMatter = ({ kind, ref_id }: MemberAttentionItem): Promise<void> =>
  apiSend('POST', `${attention}/reviewed`, { kind, ref_id });
