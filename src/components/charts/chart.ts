import { Component, computed, input } from '@angular/core';
import { colourOf, type Figure, shareOf, valueText } from './figure';
import { Plot } from './plot';

/**
 * A chart with its title and its legend, which also reads the figures out. It is drawn, and the charting library is
 * fetched, when it first comes into view.
 */
@Component({
  selector: 'app-chart',
  imports: [Plot],
  template: `
    <h2>{{ figure().title }}</h2>
    @if (figure().subtitle) {
      <p class="muted">{{ figure().subtitle }}</p>
    }
    <div #plot class="plot" aria-hidden="true">
      @defer (on viewport(plot)) {
        <app-plot [figure]="figure()" [style.min-width.px]="leastWidth()" />
      }
    </div>
    <ul class="uni" [attr.aria-label]="figure().caption">
      @for (entry of legend(); track $index) {
        <li>
          <!-- The eye has the drawing. Only small slices of a pie have no room for their figures. -->
          <i [style.background]="entry.colour"></i>{{ entry.name
          }}<span [class.heard]="figure().kind !== 'pie'">: {{ entry.figures }}</span>
        </li>
      }
    </ul>
  `,
  styleUrl: './chart.css',
})
export class Chart {
  readonly figure = input.required<Figure>();

  /** With more columns than the screen has room for, the drawing moves sideways, and their labels stay apart. */
  protected readonly leastWidth = computed(() =>
    this.figure().kind === 'columns' ? 14 * this.figure().series.length : 0,
  );

  protected readonly legend = computed(() => {
    const figure = this.figure();
    const said = (value: number | null, place: number) => {
      if (value === null) return [];
      const share = figure.kind === 'pie' && `(${shareOf(value, figure)})`;
      return [figure.categories?.[place], valueText(value, figure), share].filter(Boolean).join(' ');
    };
    return figure.series.map((series, place) => ({
      name: series.name,
      colour: colourOf(series, place),
      figures: [...series.data.flatMap(said), ...(series.person ?? [])].join('; '),
    }));
  });
}
