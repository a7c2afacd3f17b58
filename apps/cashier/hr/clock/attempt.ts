import type { PunchAnswer, PunchKind } from '@meradin/wire/hr/attendance';
import type { TillAnswer } from '../../api/device/tillFetch';
import type { UploadPart } from '../../api/http/appendUpload';

/** What the person before the camera should do. */
export type Coach = 'look' | 'busy' | 'noFace' | 'one' | 'closer' | 'dim' | 'backlit' | 'checking' | 'blank';

const COACHES: Record<NonNullable<PunchAnswer['reason']>, Coach> = {
  no_face: 'noFace',
  many_faces: 'one',
  face_too_small: 'closer',
  too_dark: 'dim',
  backlit: 'backlit',
  no_match: 'checking',
  blank: 'blank',
};

export interface Taken {
  is: 'taken';
  id: string;
  kind: PunchKind;
  name: string;
  at: string;
  /** Of a clock-out: worked today, unless a manager has to say how long a break was. */
  minutes?: number | undefined;
  lacksBreak?: boolean | undefined;
}

/** How somebody's clock-in stands. */
export type Attempt =
  | { is: 'idle' }
  | { is: 'looking'; coach: Coach }
  /** Without the server: seconds until the picture that is kept. */
  | { is: 'countdown'; left: number }
  | Taken
  | { is: 'alreadyIn'; name: string; since: string }
  /** Taken before, and the server says no more. */
  | { is: 'recorded' }
  | { is: 'asked'; name: string; token: string; picture: UploadPart }
  | { is: 'refused'; code: string }
  | { is: 'unknown'; hint?: Coach | undefined }
  | { is: 'noCamera' }
  /** The name of whoever tapped it: no camera says whose picture it is. */
  | { is: 'kept'; kind: PunchKind; at: string; picture: string; name?: string | undefined }
  | { is: 'notKept' };

export type Heard =
  | { kind: 'over'; attempt: Attempt }
  /** No server that answers, or none that knows what to say. */
  | { kind: 'offline'; isLost: boolean }
  | { kind: 'again'; coach: Coach };

const REFUSALS = ['attendance_rate_limited', 'module_off', 'breaks_off', 'face_needed'];

/** What an answer means for whoever stands there. */
export function hear(answer: TillAnswer, picture: UploadPart): Heard {
  if (answer.kind === 'http') {
    if (answer.code === 'face_busy') return { kind: 'again', coach: 'busy' };
    if (answer.code === 'invalid_image') return { kind: 'again', coach: 'noFace' };
    if (answer.code === 'confirm_expired') return { kind: 'over', attempt: { is: 'unknown' } };
    if (REFUSALS.includes(answer.code)) {
      return { kind: 'over', attempt: { is: 'refused', code: answer.code } };
    }
    return { kind: 'offline', isLost: false };
  }
  if (answer.kind !== 'ok') return { kind: 'offline', isLost: answer.kind !== 'unpaired' };
  const body = (answer.body ?? {}) as Partial<PunchAnswer>;
  const attempt = attemptOf(body, picture);
  if (attempt) return { kind: 'over', attempt };
  if (body.status === 'not_recognised') {
    return { kind: 'again', coach: COACHES[body.reason ?? 'no_match'] ?? 'checking' };
  }
  return { kind: 'offline', isLost: false };
}

function attemptOf(body: Partial<PunchAnswer>, picture: UploadPart): Attempt | null {
  const { id = '', name = '' } = body.employee ?? {};
  switch (body.status) {
    case 'accepted':
    case 'duplicate': {
      const { kind, punched_at: at, worked_minutes_today: minutes, lacks_break: lacksBreak } = body;
      return name && kind && at
        ? { is: 'taken', id, kind, name, at, minutes, lacksBreak }
        : { is: 'recorded' };
    }
    case 'already_in':
      return { is: 'alreadyIn', name, since: body.since ?? '' };
    case 'confirm_intent':
      return { is: 'asked', name, token: body.confirm_token ?? '', picture };
    case 'unmatched':
      return { is: 'unknown' };
    default:
      return null;
  }
}
