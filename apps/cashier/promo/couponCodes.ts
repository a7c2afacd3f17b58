import { toHex, utf8 } from '@meradin/domain/hash/bytes';
import { COUPON_HASH_ITERATIONS, normaliseCouponCode } from '@meradin/domain/promo/normaliseCouponCode';
import type { Promotion } from '@meradin/wire/promo/promotions';
import { pbkdf2Sha256Async } from '../platform/storage/pbkdf2Sha256Async';

/** What was typed, with the salt of the business: a guest's code costs a slow tablet its time once. */
const keys = new Map<string, Promise<string>>();

function keyOf(code: string, salt: string): Promise<string> {
  const name = `${salt} ${code}`;
  const known = keys.get(name);
  if (known) return known;
  const key = pbkdf2Sha256Async(utf8(code), utf8(salt), COUPON_HASH_ITERATIONS, 32).then(toHex);
  keys.set(name, key);
  return key;
}

/** The offer that a guest's code opens, also without a connection. */
export async function findCouponPromo(
  promotions: readonly Promotion[],
  typed: string,
): Promise<Promotion | null> {
  const code = normaliseCouponCode(typed);
  if (!code) return null;
  for (const promotion of promotions) {
    const { requires_coupon_code, archived_at, coupon_hash, coupon_salt } = promotion;
    if (!requires_coupon_code || archived_at || !coupon_hash || !coupon_salt) continue;
    if ((await keyOf(code, coupon_salt)) === coupon_hash.toLowerCase()) return promotion;
  }
  return null;
}
