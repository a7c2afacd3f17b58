/**
 * Tests that make up their cases try new ones each time, and may find an old fault on any day. Whether new work may go out
 * isn't left to that: `npm test` names a seed, with which the cases are always the same.
 */
if (process.env.CASES_SEED) {
  const { default: fc } = await import('fast-check');
  fc.configureGlobal({ seed: Number(process.env.CASES_SEED) });
}
