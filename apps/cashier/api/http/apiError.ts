/** The JSON of a refusal. */
export interface ApiErrorBody {
  error?: string;
  message?: string;
  reason?: string;
  detail?: Record<string, unknown>;
  details?: Record<string, unknown>;
  fields?: string[];
  units?: string[];
  [key: string]: unknown;
}

/** An answer that is not a success. Callers decide by `status`, the body's code and the markers, never by the text. */
export class ApiError extends Error {
  override name = 'ApiError';
  readonly status: number;
  readonly body: ApiErrorBody | undefined;
  /** Never left the device: repeating it cannot create a duplicate. */
  notSent?: true;
  /** No answer came back; the server may or may not have acted. */
  noAnswer?: true;
  /** Something else answered, such as a hotel's login page. */
  notFromApi?: true;

  constructor(message: string, status: number, body?: ApiErrorBody) {
    super(message);
    this.status = status;
    this.body = body;
  }
}
