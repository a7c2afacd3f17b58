export interface WriteOptions {
  /** On a link opened for it, as test prints want. */
  fresh?: boolean;
  /** What people call the slip. */
  label?: string;
  /** The printer had taken the slip, and then the link broke. */
  onLateFailure?: (message: string) => void;
}

export interface PrinterTransport {
  connect: (options?: { timeoutMs?: number }) => Promise<void>;
  disconnect: () => Promise<void>;
  isConnected: () => boolean;
  /** Resolves when the printer's side has the whole slip. */
  write: (bytes: Uint8Array, options?: WriteOptions) => Promise<void>;
}
