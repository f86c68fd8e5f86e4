/*
 * Plays a controller with sensors, lights and a door, whose state is kept per world. The
 * service001 endpoints read or change that state through one wrapper, which can act as if the
 * device were out of reach. The panel page shows the same state and sets the sensors by its links.
 */
import { type Answer, type Answers, store, type World } from '../../company/world.ts';
import { Unreachable } from '../../engine/exchange.ts';

/** What the controller's sensors say, and its lights by their channels. */
export const facilities = store(() => ({
  sensors: { water: 'FALSE', item: 'FALSE', temperature: '27', reachable: 'TRUE' },
  lights: {} as Record<string, boolean>,
  doorOpenings: 0,
}));

/**
 * These are the only values a sensor can be set to, and the panel makes its links from them.
 */
const settings = {
  water: ['TRUE', 'FALSE'],
  item: ['TRUE', 'FALSE'],
  temperature: ['18', '27', '38'],
  reachable: ['TRUE', 'FALSE'],
};
type Sensor = keyof typeof settings;

export function controllerAnswers(world: World): Answers {
  const state = () => facilities(world);
  const answering =
    (status: (query: URLSearchParams) => string): Answer =>
    (_, { query }) => {
      // This comes before status runs, so an unreachable controller switches no light and counts
      // no door opening.
      if (state().sensors.reachable === 'FALSE') throw new Unreachable();
      return { code: 200, status: status(query) };
    };

  // Only chval 6 reads the water sensor; any other value reads the item sensor. The panel does not
  // go through answering, so it still opens when reachable is FALSE and can set it back.
  return {
    'service001/detect': answering((query) => state().sensors[query.get('chval') === '6' ? 'water' : 'item']),
    'service001/gettemperature': answering(() => state().sensors.temperature),
    'service001/docontroller': answering((query) => {
      // Only a status of 1 turns the light on, and anything else turns it off.
      state().lights[query.get('chval')!] = query.get('status') === '1';
      return 'TRUE';
    }),
    'service001/doorcontroller': answering(() => {
      state().doorOpenings++;
      return 'TRUE';
    }),
    'controller/panel': (_, { query }) => {
      // A sensor that the query leaves out, or gives an unlisted value, keeps what it had. One
      // link can thus change one sensor alone.
      for (const name of Object.keys(settings) as Sensor[])
        state().sensors[name] = settings[name].find((value) => value === query.get(name)) ?? state().sensors[name];
      return new Blob([panel(state())], { type: 'text/html; charset=utf-8' });
    },
  };
}

/** A page that shows the lights, and whose links set the sensors. */
function panel({ sensors, lights, doorOpenings }: ReturnType<typeof facilities>): string {
  // Channels count from 1: red is 1, blue 2 and green 3. A channel that was not switched yet shows
  // as off.
  const bulbs = ['red', 'blue', 'green'].map(
    (colour, place) => `<span style="font-size:4rem;color:${colour}">${lights[place + 1] ? '●' : '○'}</span>`,
  );
  const rows = Object.entries(settings).map(([name, values]) => {
    const links = values.map((value) =>
      value === sensors[name as Sensor] ? `<b>${value}</b>` : `<a href="?${name}=${value}">${value}</a>`,
    );
    return `<p>${name}: ${links.join(' ')}</p>`;
  });
  // The page reloads after a second at its bare address, so that new lights show up and the
  // setting of a clicked link is not sent again.
  return `<meta http-equiv="refresh" content="1;url=panel"><title>Controller</title><body style="font-family:sans-serif">${bulbs.join(' ')}${rows.join('')}<p>Door openings: ${doorOpenings}</p>`;
}
