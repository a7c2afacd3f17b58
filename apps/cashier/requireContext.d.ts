/** Metro gathers every module of a folder whose name matches. */
interface RequireContext {
  keys: () => string[];
  // biome-ignore lint/suspicious/noExplicitAny: the caller knows what its folder holds
  (name: string): any;
}

declare const require: {
  context: (folder: string, recursive: boolean, match: RegExp) => RequireContext;
};
