import { afterRenderEffect, Component, DestroyRef, ElementRef, inject, input, signal } from '@angular/core';
import { BarChart, LineChart, PieChart } from 'echarts/charts';
import { GridComponent, TooltipComponent } from 'echarts/components';
import { type ECharts, init, use } from 'echarts/core';
import { LabelLayout } from 'echarts/features';
import { SVGRenderer } from 'echarts/renderers';
import type { Figure } from './figure';
import { plotOptions } from './plot-options';

use([BarChart, GridComponent, LabelLayout, LineChart, PieChart, SVGRenderer, TooltipComponent]);

/** The drawing of a chart, as large as its element. */
@Component({
  selector: 'app-plot',
  template: '',
  styles: ':host { position: absolute; inset: 0 }',
})
export class Plot {
  readonly figure = input.required<Figure>();

  private readonly drawing = signal<ECharts | undefined>(undefined);

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Under another screen the element has no size: the drawing waits for one, and keeps the one that it has.
    const size = new ResizeObserver(() => {
      if (host.clientWidth === 0) return;
      if (this.drawing()) this.drawing()!.resize();
      else this.drawing.set(init(host, undefined, { renderer: 'svg' }));
    });
    size.observe(host);
    afterRenderEffect(() => this.drawing()?.setOption(plotOptions(this.figure()), { notMerge: true }));
    inject(DestroyRef).onDestroy(() => {
      size.disconnect();
      this.drawing()?.dispose();
    });
  }
}
