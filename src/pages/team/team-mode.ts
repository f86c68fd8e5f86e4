/** Whom the team screen lists: the user's own team, all employees, or the team of somebody whose details are open. */
export type TeamMode = 'home' | 'admin' | 'myteaminfo';

/** How many members one request asks for. */
export function pageSize(mode: TeamMode): number {
  return mode === 'home' ? 600 : 20;
}
