/**
 * Types the bundling of the page's script, once or while files change.
 */
export function bundleBookScript(): void;
export function followBookScript(): Promise<void>;
