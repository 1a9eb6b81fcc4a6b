/**
 * By which whoever makes a file makes one that can be sent and read. The file plugin puts a type of its own in the place of
 * the page's `File`; forms still make the true one.
 */
export function pageFile(): typeof File {
  const form = new FormData();
  form.set('file', new Blob());
  return (form.get('file') as File).constructor as typeof File;
}
