/** `fetch` refuses the files beside a page that was itself opened from a file. */
export const readFile = (address: string) =>
  new Promise<string>((resolve, reject) => {
    const reading = new XMLHttpRequest();
    reading.onload = () => resolve(reading.responseText);
    reading.onerror = () => reject(new Error(`${address} can't be read`));
    reading.open('GET', address);
    reading.send();
  });
