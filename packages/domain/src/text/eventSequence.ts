export interface SequenceCheck {
  valid: boolean;
  expected: number;
  reason?: 'gap' | 'rewind' | 'duplicate';
}

/** Whether a device's next event follows its last one without a hole. */
export function validateNextSequence(last: number, next: number): SequenceCheck {
  const expected = last + 1;
  if (next === expected) return { valid: true, expected };
  if (next > last) return { valid: false, expected, reason: 'gap' };
  return { valid: false, expected, reason: next < 0 || next < last ? 'rewind' : 'duplicate' };
}

export function isDuplicateClientEventId(seen: ReadonlySet<string>, clientEventId: string): boolean {
  return seen.has(clientEventId);
}
