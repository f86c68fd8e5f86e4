import type { Person } from '../people.ts';
import type { World } from '../world.ts';

/** True when a person may see the requests of an applicant: their own, and a reporting officer the team's. */
export function maySee({ company }: World, person: Person | undefined, applicant: number | undefined): boolean {
  return !!person && (applicant === person.empSK || company.person(applicant)?.officer === person.empSK);
}

/** True when a request's days reach into those that a list asks for, or when it asks for none. */
export function touches([first, last]: [string, string], from: unknown, to: unknown): boolean {
  return !from || (last >= String(from) && first <= String(to));
}

/** Puts a request in the place of the one with its key; a new one goes to the top. */
export function keep<R extends { syskey: number }>(requests: R[], request: R): void {
  const place = requests.findIndex(({ syskey }) => syskey === request.syskey);
  if (place < 0) requests.unshift(request);
  else requests[place] = request;
}

/** Deletes the request that is meant, if there is one, and answers as a delete does. */
export function withdraw<R>(requests: R[], isMeant: (request: R) => boolean): { state: boolean; msgDesc: string } {
  const place = requests.findIndex(isMeant);
  if (place < 0) return { state: false, msgDesc: 'This request can no longer be deleted.' };
  requests.splice(place, 1);
  return { state: true, msgDesc: 'Deleted Successfully.' };
}

/** Saves what somebody who is signed in has sent, unless it is about a request that is gone, and answers as a save does. */
export function accept(
  requests: { syskey: number }[],
  syskey: unknown,
  sender: Person | undefined,
  save: (sender: Person) => void,
): { state: boolean; msgDesc: string } {
  if (!sender) return { state: false, msgDesc: 'Please log in again.' };
  if (syskey && !requests.some((request) => request.syskey === Number(syskey)))
    return { state: false, msgDesc: 'This request has been deleted.' };
  save(sender);
  return { state: true, msgDesc: 'Saved Successfully.' };
}

/** The picture of a paper: a heading and a few lines. */
export function paper(heading: string, ...lines: string[]): Blob {
  return new Blob(
    [
      '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 300"><rect width="400" height="300" fill="#fffdf5"/>',
      `<g font-family="sans-serif" fill="#333"><text x="30" y="60" font-size="26">${heading}</text>`,
      ...lines.map((line, place) => `<text x="30" y="${110 + 30 * place}" font-size="16">${line}</text>`),
      '</g></svg>',
    ],
    { type: 'image/svg+xml' },
  );
}
