/** What the cloud service wants somebody to know or to do after signing in. */
export interface StartUpAlert {
  id?: string;
  color?: string | null;
  title?: string | null;
  description?: string | null;
  confirm?: string | null;
}
