/** Whether an approval may still be used. */
export const isManagerOverrideValid = (approval: { expiresAt?: string } | null | undefined): boolean =>
  Date.parse(approval?.expiresAt ?? '') > Date.now();
