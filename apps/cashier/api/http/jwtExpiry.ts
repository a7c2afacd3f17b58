/** When a bearer ends, in epoch milliseconds; null when it doesn't say. */
export function jwtExpMs(token: string): number | null {
  try {
    const payload = token.split('.')[1]!.replaceAll('-', '+').replaceAll('_', '/');
    const { exp } = JSON.parse(atob(payload.padEnd(Math.ceil(payload.length / 4) * 4, '=')));
    return Number.isFinite(exp) ? exp * 1000 : null;
  } catch {
    return null;
  }
}

export function jwtExpiryIso(token: string): string | null {
  const ms = jwtExpMs(token);
  return ms === null ? null : new Date(ms).toISOString();
}
