import type { AuditEvent } from '@meradin/wire/reports/auditLog';
import type { Translate } from '../../i18n/translate';
import { dayLabel } from '../../kit/dates/dayLabel';
import { fmtIDR } from '../../kit/format/money';
import { summaryText } from '../../transactions/detail/AuditEvents';

const MINUTE_MS = 60_000;
/** A clock that is a little off is no news. */
const USUAL_GAP = 5;

/** How many minutes an event was on its way; 0 where it came at once. */
export function syncGapMinutes(event: Pick<AuditEvent, 'client_created_at' | 'server_received_at'>): number {
  const way = Date.parse(event.server_received_at) - Date.parse(event.client_created_at);
  const minutes = Math.round(way / MINUTE_MS);
  return minutes > USUAL_GAP ? minutes : 0;
}

type Kind = 'text' | 'money' | 'method' | 'day';

/** What is known of an event beside its reason and amount, as far as it tells people something. */
const DETAILS: Record<string, [label: string, kind: Kind]> = {
  member: ['reports.audit.member', 'text'],
  ends_before: ['reports.audit.fromMethod', 'day'],
  ends_after: ['reports.audit.toMethod', 'day'],
  name: ['reports.audit.item', 'text'],
  method: ['reports.audit.method', 'method'],
  from_method: ['reports.audit.fromMethod', 'method'],
  to_method: ['reports.audit.toMethod', 'method'],
  declared: ['reports.audit.declared', 'money'],
  worked_out: ['reports.audit.workedOut', 'money'],
  value: ['reports.audit.value', 'money'],
  before: ['reports.audit.fromMethod', 'money'],
  code: ['reports.audit.code', 'text'],
  minutes: ['reports.audit.minutes', 'text'],
  line_count: ['reports.audit.lines', 'text'],
};

/** At most as many as fit beside each other; sums of nothing are left out. */
export function auditDetailPairs(
  { payload }: Pick<AuditEvent, 'payload'>,
  t: Translate,
  labelOf: (method: string) => string,
  locale: string,
): [label: string, value: string][] {
  const pairs = new Map<string, string>();
  for (const [path, value] of Object.entries(payload)) {
    const known = DETAILS[path.slice(path.lastIndexOf('.') + 1)];
    if (!known) continue;
    const [key, kind] = known;
    if (kind === 'money' && Number(value) === 0) continue;
    const label = t(key);
    if (!pairs.has(label))
      pairs.set(label, kind === 'day' ? dayLabel(String(value), locale) : textOf(value, kind, labelOf));
  }
  return [...pairs].slice(0, 4);
}

function textOf(value: string | number | boolean, kind: Kind, labelOf: (method: string) => string): string {
  if (kind === 'money' && typeof value === 'number') return fmtIDR(value);
  return kind === 'method' ? labelOf(String(value)) : String(value);
}

/** What was sent that nobody proves, such as a sale or a pay-out. */
export function sentKindOf(
  { event_type, payload }: Pick<AuditEvent, 'event_type' | 'payload'>,
  t: Translate,
) {
  if (event_type !== 'sent_unproven' || typeof payload.kind !== 'string') return '';
  const keys = [`txdetail.audit.event.${payload.kind}`, `sync.kind.${payload.kind}`];
  return keys.map((key) => t(key)).find((text) => !keys.includes(text)) ?? '';
}

export const reasonOf = ({ payload }: Pick<AuditEvent, 'payload'>, t: Translate): string =>
  typeof payload.reason === 'string' ? (summaryText(payload.reason, t) ?? '') : '';
