import { createHmac, timingSafeEqual } from 'node:crypto';
import type { DeviceKind } from '@meradin/wire/device/devices';

const DAY = 86_400;

/** How long each kind of bearer counts, in seconds. People sign in at the till every day, devices stay paired. */
const LIFETIME = { account: 7 * DAY, staff: DAY, device: 365 * DAY };

export type BearerKind = keyof typeof LIFETIME;

/** What a bearer says about who carries it. */
export type Claims =
  | { kind: 'account'; sub: string; session: string; version: number }
  | {
      kind: 'staff';
      sub: string;
      tenant: string;
      outlet: string | null;
      /** Of the PIN that opened it: with a new one it ends. */
      pin?: string;
      /** The till that it was typed at: when that is taken off the list, it ends too. */
      device?: string;
    }
  | {
      kind: 'device';
      sub: string;
      tenant: string;
      outlet: string;
      /** Missing in bearers of earlier versions, like `install`. */
      is?: DeviceKind;
      install?: string;
    };

export type SignedClaims = Claims & { iat: number; exp: number };

export interface Bearer {
  token: string;
  expires_at: string;
}

const HEADER = base64url(JSON.stringify({ alg: 'HS256', typ: 'JWT' }));

export function signBearer(key: Buffer, claims: Claims): Bearer {
  const iat = Math.floor(Date.now() / 1000);
  const exp = iat + LIFETIME[claims.kind];
  const signed = `${HEADER}.${base64url(JSON.stringify({ ...claims, iat, exp }))}`;
  return { token: `${signed}.${signature(key, signed)}`, expires_at: new Date(exp * 1000).toISOString() };
}

/** Undefined when the text is not a bearer of this server. One that has expired still tells its kind. */
export function readBearer(key: Buffer, token: string): SignedClaims | undefined {
  const [header, payload, signed] = token.split('.');
  if (header !== HEADER || !payload || !signed) return undefined;
  const expected = Buffer.from(signature(key, `${header}.${payload}`));
  const given = Buffer.from(signed);
  if (given.length !== expected.length || !timingSafeEqual(given, expected)) return undefined;
  return JSON.parse(Buffer.from(payload, 'base64url').toString()) as SignedClaims;
}

export const isExpired = ({ exp }: SignedClaims): boolean => exp * 1000 <= Date.now();

/** Old enough that an answer should bring a fresh one along. */
export const isAgeing = ({ iat }: SignedClaims): boolean => (iat + DAY) * 1000 <= Date.now();

const signature = (key: Buffer, text: string) => createHmac('sha256', key).update(text).digest('base64url');

function base64url(text: string): string {
  return Buffer.from(text).toString('base64url');
}
