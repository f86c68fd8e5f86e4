/**
 * What the sandbox serves in place of the map service's script: maps with markers, information windows and lines on a
 * plain ground, and a geocoder that knows every position. The function runs in the page, where nothing that stands
 * outside of it is at hand.
 */
export function mapService(): void {
  interface Position {
    lat: number;
    lng: number;
  }
  type Options = Record<string, unknown>;

  const onPage = (tag: string, style: string, more: object = {}) =>
    Object.assign(document.createElement(tag), { style }, more);

  /** What maps, markers, windows and lines have in common. */
  class Part {
    protected readonly options: Options;
    private readonly events = new EventTarget();

    constructor(options: Options = {}) {
      this.options = { ...options };
    }

    get(name: string): unknown {
      return this.options[name];
    }

    setOptions(options: Options): void {
      Object.assign(this.options, options);
    }

    addListener(name: string, hear: (event: unknown) => void): { remove: () => void } {
      const hearing = new AbortController();
      this.events.addEventListener(name, (event) => hear((event as CustomEvent).detail), { signal: hearing.signal });
      return { remove: () => hearing.abort() };
    }

    protected tell(name: string, detail?: unknown): void {
      this.events.dispatchEvent(new CustomEvent(name, { detail }));
    }
  }

  /** A ground whose middle is the map's centre: everything on it is placed by its distance from there. */
  class PlainMap extends Part {
    readonly ground = onPage('div', 'position: absolute; left: 50%; top: 50%');

    constructor(element: HTMLElement, options: Options) {
      super(options);
      element.style.cssText +=
        '; position: relative; overflow: hidden; color: #222; background: #e9efe6 repeating-linear-gradient(0deg, #0000 0 63px, #d5ded0 63px 64px)';
      element.replaceChildren(this.ground);
    }

    /** Pixels from the centre. */
    place(position: Position): [x: number, y: number] {
      const [x, y] = this.project(position);
      const [centreX, centreY] = this.project(this.get('center') as Position);
      return [x - centreX, y - centreY];
    }

    positionAt(x: number, y: number): Position {
      const [centreX, centreY] = this.project(this.get('center') as Position);
      const angle = Math.PI * (1 - (2 * (centreY + y)) / this.size);
      return { lat: (Math.atan(Math.sinh(angle)) * 180) / Math.PI, lng: ((centreX + x) / this.size) * 360 - 180 };
    }

    private get size(): number {
      return 256 * 2 ** (this.get('zoom') as number);
    }

    private project({ lat, lng }: Position): [x: number, y: number] {
      const angle = Math.asinh(Math.tan((lat * Math.PI) / 180));
      return [((lng + 180) / 360) * this.size, ((1 - angle / Math.PI) / 2) * this.size];
    }
  }

  class Marker extends Part {
    private readonly pin = onPage('button', '', { type: 'button' });
    private x = 0;
    private y = 0;

    setMap(map: PlainMap | null): void {
      this.pin.remove();
      if (!map) return;
      const icon = this.get('icon') as { url: string } | undefined;
      const title = (this.get('title') as string | undefined) ?? '';
      this.pin.title = title;
      this.pin.ariaLabel = title || 'Marker';
      this.pin.innerHTML = icon
        ? `<img src="${icon.url}" alt="" style="display: block; width: 20px; max-width: none" />`
        : '<svg width="24" height="32" fill="#d93025"><path d="M12 32C9 22 0 20 0 12a12 12 0 0 1 24 0c0 8-9 10-12 20Z" /></svg>';
      this.move(...map.place(this.get('position') as Position));
      this.pin.onclick = () => this.tell('click');
      if (this.get('draggable')) this.letDrag(map);
      map.ground.append(this.pin);
    }

    /** Where a window has its foot. */
    get top(): [x: number, y: number] {
      return [this.x, this.y - (this.get('icon') ? 10 : 32)];
    }

    private move(x: number, y: number): void {
      [this.x, this.y] = [x, y];
      const share = this.get('icon') ? '-50%' : '-100%';
      this.pin.style.cssText = `position: absolute; left: ${x}px; top: ${y}px; padding: 0; background: none; transform: translate(-50%, ${share}); touch-action: none`;
    }

    private letDrag(map: PlainMap): void {
      this.pin.onpointerdown = ({ pointerId }) => this.pin.setPointerCapture(pointerId);
      this.pin.onpointermove = ({ movementX, movementY, pointerId }) => {
        if (this.pin.hasPointerCapture(pointerId)) this.move(this.x + movementX, this.y + movementY);
      };
      this.pin.onpointerup = () => {
        const { lat, lng } = map.positionAt(this.x, this.y);
        this.tell('dragend', { latLng: { lat: () => lat, lng: () => lng } });
      };
    }
  }

  class InfoWindow extends Part {
    private readonly frame = onPage('div', '');

    open({ map, anchor }: { map: PlainMap; anchor: Marker }): void {
      this.setOptions({ anchor });
      const [x, y] = anchor.top;
      this.frame.style.cssText = `position: absolute; left: ${x}px; top: ${y}px; z-index: 1; width: max-content; max-width: 260px; padding: 8px; background: white; box-shadow: 0 1px 6px #0006; transform: translate(-50%, -100%)`;
      const shut = onPage('button', 'float: right; width: 32px; height: 32px; background: none', { textContent: '×' });
      shut.ariaLabel = 'Close';
      shut.onclick = () => this.close();
      this.frame.replaceChildren(shut, this.get('content') as Node);
      map.ground.append(this.frame);
    }

    close(): void {
      this.setOptions({ anchor: undefined });
      this.frame.remove();
    }
  }

  /** A line between two positions, with an arrowhead at the first that points away from the second. */
  class Polyline extends Part {
    private readonly drawing = onPage('div', 'position: absolute; pointer-events: none');

    setPath(path: Position[]): void {
      this.setOptions({ path });
    }

    setMap(map: PlainMap | null): void {
      this.drawing.remove();
      if (!map) return;
      const [[x, y], [toX, toY]] = (this.get('path') as Position[]).map((position) => map.place(position));
      const angle = (Math.atan2(toY - y, toX - x) * 180) / Math.PI;
      this.drawing.innerHTML = `<svg width="1" height="1" style="display: block; overflow: visible" fill="red" stroke="red" stroke-width="2">
        <line x1="${x}" y1="${y}" x2="${toX}" y2="${toY}" /><path d="M0 0 9-4V4Z" transform="translate(${x} ${y}) rotate(${angle})" /></svg>`;
      map.ground.prepend(this.drawing);
    }
  }

  class Geocoder {
    async geocode({ location: { lat, lng } }: { location: Position }): Promise<{ results: object[] }> {
      return {
        results: [{ formatted_address: `Street at ${lat}, ${lng}, Yangon` }, { formatted_address: 'Yangon, Myanmar' }],
      };
    }
  }

  /** The size of an icon, or a point on it: all icons look the same here. */
  class Measure {}

  const maps = {
    Animation: { DROP: 2 },
    Geocoder,
    InfoWindow,
    Map: PlainMap,
    Marker,
    Point: Measure,
    Polyline,
    Size: Measure,
    SymbolPath: { BACKWARD_CLOSED_ARROW: 3 },
    importLibrary: async () => maps,
  };
  Object.assign(globalThis, { google: { maps } });
}
