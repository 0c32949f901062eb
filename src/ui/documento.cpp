#include "ui/documento.h"

// Puts the rows of a flow on pages.
class TPaginas::TCompaginador
{
public:
  TCompaginador(TPaginas& paginas, const TDocumento& documento) : m_paginas(paginas.m_paginas), m_documento(documento)
  {
    pagina_nueva();
  }

  void poner(const TRenglones& renglones) { poner(renglones, 0, renglones.size(), TRenglon::SEGUIDO); }

private:
  // Groups of rows that stay together at this strength.
  void poner(const TRenglones& r, size_t desde, size_t hasta, int fuerza)
  {
    while (desde < hasta) {
      size_t fin = desde;
      while (fin + 1 < hasta && une(r, fin, fuerza)) ++fin;
      poner_grupo(r, desde, fin + 1, fuerza);
      desde = fin + 1;
    }
  }

  // What stays with the next one does so across a space.
  static bool une(const TRenglones& r, size_t i, int fuerza)
  {
    if (r[i].union_ >= fuerza) return true;
    if (r[i].pintar || r[i].pagina_nueva) return false;
    while (i > 0 && !r[i].pintar) --i;
    return r[i].union_ == TRenglon::PEGADO || (r[i].union_ == TRenglon::SEGUIDO && fuerza == TRenglon::SEGUIDO);
  }

  // The weakest of the ties that hold when those of this strength have given way.
  static int siguiente_fuerza(const TRenglones& r, size_t desde, size_t hasta, int fuerza)
  {
    int siguiente = TRenglon::PEGADO + 1;
    for (size_t i = desde; i < hasta; ++i)
      if (r[i].union_ > fuerza) siguiente = qMin(siguiente, r[i].union_);
    return siguiente;
  }

  void poner_grupo(const TRenglones& r, size_t desde, size_t hasta, int fuerza)
  {
    if (m_saltar && r[desde].pintar) pagina_nueva();
    if (bajo(r, desde, hasta, m_y, m_vacia) > abajo()) {
      const double arriba = siguientes().top() + alto_encabezado(r[desde]);
      const bool cabe_en_otra = bajo(r, desde, hasta, arriba, true) <= siguientes().bottom() + holgura;
      if (!cabe_en_otra && fuerza <= TRenglon::PEGADO)
        return poner(r, desde, hasta, siguiente_fuerza(r, desde, hasta, fuerza));
      if (!m_vacia) pagina_nueva();
    }
    for (size_t i = desde; i < hasta; ++i) poner_renglon(r[i]);
  }

  void poner_renglon(const TRenglon& renglon)
  {
    if (renglon.pagina_nueva) m_saltar = !m_vacia;
    if (m_saltar && renglon.pintar) pagina_nueva();
    if (m_vacia && se_omite(renglon)) return;
    if (m_vacia && renglon.encabezado)
      for (const TRenglon& titulo : *renglon.encabezado) pintar(titulo);
    pintar(renglon);
  }

  void pintar(const TRenglon& renglon)
  {
    m_y = qMax(m_y, renglon.desde);
    if (renglon.pintar) m_paginas.back().push_back({{cuerpo().x(), m_y}, renglon.pintar});
    m_y += renglon.alto;
    m_vacia = false;
  }

  // At the head of a page.
  static bool se_omite(const TRenglon& renglon) { return !renglon.pintar && renglon.desde == 0; }

  // Where these rows end when they begin at that height.
  static double bajo(const TRenglones& r, size_t desde, size_t hasta, double y, bool en_cabeza)
  {
    for (size_t i = desde; i < hasta; ++i) {
      en_cabeza = en_cabeza && se_omite(r[i]);
      if (!en_cabeza) y = qMax(y, r[i].desde) + r[i].alto;
    }
    // A space at the end may hang over the foot.
    for (size_t i = hasta; i > desde && !r[i - 1].pintar && !en_cabeza; --i) y -= r[i - 1].alto;
    return y;
  }

  static double alto_encabezado(const TRenglon& renglon)
  {
    double suma = 0;
    if (renglon.encabezado)
      for (const TRenglon& titulo : *renglon.encabezado) suma += titulo.alto;
    return suma;
  }

  void pagina_nueva()
  {
    m_paginas.emplace_back();
    m_y = cuerpo().top();
    m_vacia = true;
    m_saltar = false;
  }

  const QRectF& siguientes() const
  {
    return m_documento.cuerpo_siguientes.isNull() ? m_documento.cuerpo : m_documento.cuerpo_siguientes;
  }
  const QRectF& cuerpo() const { return m_paginas.size() == 1 ? m_documento.cuerpo : siguientes(); }
  double abajo() const { return cuerpo().bottom() + holgura; }

  static constexpr double holgura = 0.01;  // what rounding may add up to

  std::vector<std::vector<TPuesto>>& m_paginas;
  const TDocumento& m_documento;
  double m_y = 0;
  bool m_vacia = true;    // nothing stands on the page yet
  bool m_saltar = false;  // what comes next begins another
};

TPaginas::TPaginas(const TDocumento& documento)
    : m_titulo(documento.titulo), m_hoja(documento.hoja), m_marco(documento.marco)
{
  TCompaginador(*this, documento).poner(documento.flujo.Componer(documento.cuerpo.width()));
}

void TPaginas::Pintar(TLienzo& lienzo, int pagina) const
{
  if (m_marco) m_marco(lienzo, pagina, Numero());
  for (const TPuesto& puesto : m_paginas.at(size_t(pagina - 1))) puesto.pintar(lienzo, puesto.esquina);
}
