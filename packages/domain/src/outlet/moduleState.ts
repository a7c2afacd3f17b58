export type ModuleState = 'on' | 'off' | 'unknown';

/** Whether the outlet has switched on a feature, such as "jual_melebihi_stok". Old ones never said which they have. */
export function moduleState(
  outlet: { modules?: readonly string[] | null } | null | undefined,
  key: string,
): ModuleState {
  if (!outlet?.modules) return 'unknown';
  return outlet.modules.includes(key) ? 'on' : 'off';
}
