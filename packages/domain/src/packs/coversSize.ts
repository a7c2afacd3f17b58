/** Whether a session of a package is good for that size of its service. Most are for any. */
export const coversSize = (
  { variant_id }: { variant_id?: string | null | undefined },
  sizeId: string | null | undefined,
): boolean => !variant_id || variant_id === sizeId;
